import { t } from '@/core/texts';
import type { User } from '@/core/rights/user';
import { chainAlertError } from '../operations/host';
import type { Doc, Line, LineList } from '../kind';
import { lineOf } from './goodsLines';
import { linesOf } from '../lines/lines';
import type { OpenDocument } from './open';

interface Read<D extends Doc, L extends Line> {
  kind: { lines: LineList<D, L> };
  open: OpenDocument<D>;
  user: User;
  code: string;
  /** Whether goods may come in that have no line yet. */
  adds: boolean;
  openLine(line: Pick<L, 'product_variant_id'>): void;
  onSeveral(): void;
}
/** From a code to the line that it stands for. */
export async function openCode<D extends Doc, L extends Line>({ kind, open, user, code, adds, ...go }: Read<D, L>) {
  const { doc } = open.get();
  const found = await kind.lines.find({ by: 'code', value: code, offset: 0, limit: 10 }, doc, user);
  const all = found.isSuccess() ? found.success().data : [];
  const rows = adds ? all : all.filter(({ id }) => lineOf(linesOf(kind.lines, doc), id));
  const [first] = rows;
  if (!first) chainAlertError(t('no_product_with_barcode', { barcode: code }));
  else if (rows.length === 1) go.openLine({ product_variant_id: first.id } as L);
  else go.onSeveral();
}
