// Goods of other documents that become lines of a transfer.
import type { Doc, Line } from '@/machines/documents/description';
import { joinLines } from '@/machines/documents/lines/lines';
import { withGifts } from '@/machines/documents/shared';
import { atUnitPrice } from './chainPrices';

/** One line for each of the goods, at the prices that were agreed. */
const linesFrom = (sources: readonly (readonly Line[])[]): Line[] =>
  joinLines(
    sources.flat().map((line) => ({
      ...(line.gift_use_unit ? line : withGifts(line)),
      product_id: line.product_variant_id,
      assist_unit_qty: line.assist_unit_qty ?? '0',
    })),
  ).map((line) => atUnitPrice(line, 'goods'));

interface Sources<R> {
  chosen: readonly R[];
  linesOf(source: R): readonly Line[];
  /** The documents that were chosen before, and the lines that came from them. */
  previousIds: readonly string[];
  previousLines: Line[];
}
/** The goods of the chosen documents. As long as none of the previous ones is taken away, their counts stay. */
export function goodsFrom<R extends Doc>({ chosen, linesOf, previousIds, previousLines }: Sources<R>): Line[] {
  const keepsPrevious = previousIds.length > 0 && previousIds.every((id) => chosen.some((one) => one.id === id));
  if (!keepsPrevious) return linesFrom(chosen.map(linesOf));
  const added = chosen.filter(({ id = '' }) => !previousIds.includes(id));
  return added.length ? linesFrom([previousLines, ...added.map(linesOf)]) : previousLines;
}
