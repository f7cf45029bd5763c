// Stock documents of any kind: numbers, states and ages as a careful server keeps them.
import type { documentCalls } from '../../src/components/documents/calls';
import type { Answer, Doc, Gone, Line } from '../../src/components/documents/kind';
import { formatDate, MOMENT } from '../../src/core/dates/values';
import { num } from '../../src/core/numbers';
import type { Query } from '../../src/core/server/http';
import { staff } from '../seed/chain';
import { listOf, on, pageOf, refuse, textOf } from './answer';
import { goodsOf } from './stock';
import { records } from './world';

const [clerk] = staff;
const clock = (): string => formatDate(new Date(), MOMENT);
const STATES: Readonly<Record<string, number>> = { STATE_INIT: 10, STATE_AUDIT: 20, STATE_CANCEL: 30 };

interface Keeping<D extends Doc> {
  calls: ReturnType<typeof documentCalls<D>>;
  prefix: string; // of its numbers
  lines(doc: D): Line[];
  seed?(): Partial<D>[];
  /** What a search looks at. */
  text(doc: D): string;
  /** The field behind each kind of date. */
  dates?: Readonly<Record<string, keyof D & string>>;
  /** Why it can't be stored. */
  refusal?(doc: D): string | undefined;
  /** Goods that stop an audit though they exist. */
  stops?(doc: D): Gone[];
  audited?(doc: D): void;
  takenBack?(doc: D): void;
  /** What else a question for the list narrows. */
  where?(doc: D, query: Query): boolean;
  /** Something was stored or deleted: what hangs on these documents is counted anew. */
  changed?(docs: readonly D[]): void;
}
let last = 0;
/** Later than the one before, also within one millisecond. */
const stamp = (): string => new Date((last = Math.max(Date.now(), last + 1))).toISOString();

export function keepDocuments<D extends Doc>(kind: Keeping<D>) {
  const { calls } = kind;
  const numbers = records(() => ({ last: 0 }));
  const all = records(() => {
    const docs = new Map<string, D>();
    for (const doc of kind.seed?.() ?? []) write(docs, doc as D, doc.state_code ?? 10);
    kind.changed?.([...docs.values()]);
    return docs;
  });
  const changed = () => kind.changed?.([...all().values()]);
  const put = (doc: D, state_code: number): D => {
    const stored = write(all(), doc, state_code);
    changed();
    return stored;
  };
  function write(docs: Map<string, D>, doc: D, state_code: number): D {
    const now = clock();
    const n = doc.id ? 0 : ++numbers().last; // a deleted document's number is not given again
    const known = doc.id ? docs.get(doc.id) : undefined;
    const stored: D = {
      creator: clerk?.full_name,
      created_at: now,
      order_no: `${kind.prefix}${formatDate(new Date(), 'YYYYMMDD')}${String(n).padStart(6, '0')}`,
      ...doc,
      ...(known && { order_no: known.order_no, creator: known.creator, created_at: known.created_at }),
      ...(state_code === 20 && { auditor: doc.auditor ?? clerk?.full_name, audited_at: doc.audited_at ?? now }),
      ...(state_code === 10 && { auditor: undefined, audited_at: undefined }),
      id: doc.id || `${kind.prefix.toLowerCase()}${n}`,
      state_code,
      updated_at: stamp(),
    };
    docs.set(stored.id ?? '', stored);
    return stored;
  }
  const find = (id = ''): D => all().get(id) ?? refuse('单据不存在');
  const inState = (id: string | undefined, ...states: number[]): D => {
    const doc = find(id);
    return states.includes(doc.state_code ?? 10) ? doc : refuse('单据状态已变更，请刷新后重试');
  };
  const checked = (doc: D): D => {
    const lines = kind.lines(doc);
    const wrong =
      (lines.length ? undefined : '单据没有物品') ??
      (lines.some(({ base_unit_qty, use_unit_qty }) => num(use_unit_qty).lt(0) || num(base_unit_qty).isNaN())
        ? '物品数量错误'
        : undefined) ??
      kind.refusal?.(doc);
    return wrong ? refuse(wrong) : doc;
  };
  /** Stored in any case; audited only when nothing stands against it. */
  const audit = (sent: D): Answer<D> => {
    const doc = put(checked(sent), 10);
    const gone = kind.lines(doc).filter(({ product_variant_id: id }) => goodsOf(id)?.deleted);
    for (const line of gone) line.deleted = true;
    if (gone.length) return doc;
    const check_main_item_list = kind.stops?.(doc) ?? [];
    if (check_main_item_list.length) return { ...doc, check_main_item_list };
    const done = put(doc, 20);
    kind.audited?.(done);
    return done;
  };

  on(calls.find, (query: Query) => {
    const dateField = kind.dates?.[textOf(query.date_type)];
    const fields = Object.entries(query).filter(([name, value]) => name.endsWith('_list') && listOf(value).length);
    const rows = [...all().values()].toReversed().filter((doc) => {
      const record = doc as Record<string, unknown>;
      const day = textOf(record[dateField ?? '']);
      return (
        (!query.order_state || doc.state_code === STATES[textOf(query.order_state)]) &&
        (!query.date_max || (day >= textOf(query.date_min) && day <= textOf(query.date_max))) &&
        (kind.where?.(doc, query) ?? true) &&
        // "location_id_list" narrows by "location_id"; a list without such a field is the kind's own matter.
        fields.every(([name, value]) => {
          const field = name.replace(/_list$/, '');
          return !(field in record) || listOf(value).includes(textOf(record[field]));
        })
      );
    });
    return pageOf({ ...query, search: textOf(query.query_name ?? query.order_no) }, rows, kind.text);
  });
  on(calls.read, ({ id }) => find(id));
  on(calls.add, (doc) => put(checked({ ...(doc as D), id: undefined }), 10));
  on(calls.update, (doc) => put(checked({ ...inState((doc as D).id, 10), ...(doc as D) }), 10));
  on(calls.audit, (doc) => audit({ ...inState((doc as D).id, 10), ...(doc as D) }));
  on(calls.addAndAudit, (doc) => audit({ ...(doc as D), id: undefined }));
  on(calls.remove, ({ id }) => {
    all().delete(inState(id, 10).id ?? '');
    changed();
    return {};
  });
  on(calls.cancel, ({ id }) => put(inState(id, 20), 30));
  on(calls.antiAudit, ({ id }) => {
    const doc = inState(id, 20);
    kind.takenBack?.(doc);
    return put(doc, 10);
  });
  on(calls.copy, ({ id }) => {
    const { order_no: _no, created_at: _at, auditor: _who, audited_at: _when, ...doc } = find(id);
    return put({ ...(doc as unknown as D), id: undefined }, 10);
  });
  return { all, find, inState, put: (doc: D) => put(doc, doc.state_code ?? 10) };
}
