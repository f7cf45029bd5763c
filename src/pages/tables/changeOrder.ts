// An open order is changed whole: read anew, changed, and written back at once, so that nothing of what colleagues did
// meanwhile is lost.
import { reasonOf } from '@/components/calls';
import { type Outcome, takeStep } from '@/components/steps';
import { num } from '@/core/numbers';
import { Toast } from '@/core/overlay';
import { type ApiResult, rowsIn, told, unsent } from '@/core/server/http';
import { perSession } from '@/core/server/session';
import { store } from '@/core/store';
import { t, type TextKey } from '@/core/texts';
import {
  downloadTableOrder,
  orderUpdate,
  type PosPrintQueueJob,
  queuePush,
  type TableLine,
  type TableOrder,
} from './api';

export const readOrder = (id: string): Promise<ApiResult<TableOrder[]>> =>
  downloadTableOrder({ order_id_list: [id], limit: 1, offset: 0 });
/** Nobody has paid any of it yet. */
export const isOpen = ({ financial_status }: TableOrder): boolean => financial_status === 'PENDING_PAYMENT';

const lineOf = ({ detail_list = [] }: TableOrder, { order_detail_num: no }: TableLine) =>
  detail_list.find(({ order_detail_num }) => String(order_detail_num) === String(no));
const markOf = (line?: TableLine) =>
  line && [
    String(line.order_detail_num),
    num(line.order_detail_total_qty).toString(),
    line.call_status ?? '',
    (line.money_deduction_item_list ?? []).map(({ deduction_item, deduction_value }) => [
      deduction_item,
      num(deduction_value).toString(),
    ]),
  ];
/** Two orders with one mark are the same for those who work with them. */
const mark = ({ detail_list = [], customer }: TableOrder): string =>
  JSON.stringify([customer?.customer_id, customer?.customer_card_id, ...detail_list.map(markOf)]);

/** What went out without an answer, with the order as it was before. */
const sent = new Map<string, { before: string; after: string }>();
perSession(() => sent.clear());

export interface OrderChange {
  /** As it is shown. */
  order: TableOrder;
  /** What is done, to what, how often: another change is another name. */
  name: string;
  /** The dish that it is about: it must still be as it was shown. */
  line?: TableLine;
  /** Gets the order, and the dish, as the server has them now. */
  build(now: TableOrder, line: TableLine): TableOrder;
  /** What the till in the store prints of it. */
  job?(now: TableOrder): Pick<PosPrintQueueJob, 'key' | 'data'>;
  loading?: TextKey;
  done(order: TableOrder): void;
  /** It isn't what was shown any more, and nothing was written. */
  outdated(now?: TableOrder): void;
  crash: string;
}
export function changeOrder({
  order,
  name,
  line,
  build,
  job,
  loading,
  done,
  outdated,
  crash,
}: OrderChange): Promise<Outcome> {
  const { id } = order;
  const key = `${id} ${name}`;
  let before = order;
  return takeStep<TableOrder>({
    on: `order ${id}`,
    name,
    loading,
    async call() {
      const read = await readOrder(id);
      if (read.isFail()) return unsent(read);
      const [now] = rowsIn(read);
      const dish = now && line && lineOf(now, line);
      const isSame = !line || JSON.stringify(markOf(dish)) === JSON.stringify(markOf(lineOf(order, line)));
      if (!now || !isOpen(now) || !isSame) {
        outdated(now);
        return undefined;
      }
      before = now;
      const update = build(now, dish ?? { order_detail_num: '' });
      sent.set(key, { before: mark(now), after: mark(update) });
      return told(await orderUpdate({ ...update, caculate_share_deduction_money_enable: true }));
    },
    async look() {
      const [now] = rowsIn(await readOrder(id));
      const last = sent.get(key);
      if (!now || !last) return undefined;
      if (mark(now) === last.after) return now;
      return mark(now) === last.before ? false : undefined;
    },
    done(now) {
      sent.delete(key);
      if (job) void queuePush({ ...job(before), location_id: store.getState().user.location_id ?? '' });
      done(now);
    },
    refused: (refusal) => void Toast.warning(reasonOf(refusal), 1.5),
    crash,
  });
}
/** Tells why nothing was changed. */
export const tellOutdated = (now?: TableOrder): void =>
  void Toast.warning(t(now && isOpen(now) ? 'bill_has_changed' : 'bill_is_closed'), 2);
