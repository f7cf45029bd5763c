// A snapshot records the book stock of this moment: counts are compared with it, whatever is sold meanwhile.
import { whileLoading } from '@/components/calls';
import { confirm } from '@/components/dialogs';
import { Toast } from '@/core/overlay';
import { fail, success } from '@/core/server/http';
import { t } from '@/core/texts';
import type { DocumentMenuEntry, Operation } from '@/machines/documents/description';
import { isInState, isNew } from '@/machines/documents/shared';
import { checkOrderSnapshot, getCheckOrderDetail, type Stocktake } from './api';
import { readBook } from './bookStock';
import { applySnapshot } from './valuation';

const snapshotQuestion = () => [t('snapshot_question'), t('snapshot_example')];
/** Of a stocktake that the server hasn't got yet: the phone records the stock. */
export const snapshotOfNew: DocumentMenuEntry<Stocktake> = {
  label: 'take_snapshot',
  right: 'checkOrderEditEnable',
  page: 'edit',
  isVisible: (order) => isNew(order) && !order.snapshot_is,
  run: async (document) => {
    if (!(await confirm(snapshotQuestion()))) return;
    const order = document.get().values;
    const book = await whileLoading(readBook(order));
    if (!order.check_order_detail_list.every(book.has)) return void Toast.fail(book.whyUnknown, 2);
    document.change((current) => ({ ...book.applyTo(current), snapshot_is: true }));
  },
};
/** Of a saved stocktake: the server records the stock, and the phone takes it over. */
export const snapshot = {
  label: 'take_snapshot',
  place: 'menu',
  right: 'checkOrderEditEnable',
  isVisible: (order) => isInState(10)(order) && !order.snapshot_is,
  question: () => ({ lines: snapshotQuestion() }),
  sends: 'id',
  keepsDraft: true,
  call: async (order) => {
    const response = await checkOrderSnapshot({ id: order.id ?? '', snapshot_is: true });
    const orderResponse = await getCheckOrderDetail(order.id ?? '');
    // Without the stock of the snapshot, the count would go on with an older one. So this counts as failed, and the
    // next press tries again.
    if (orderResponse.isFail()) return fail({ ...orderResponse.fail(), lost: undefined });
    const { snapshot_is, snapshoted_at, check_order_detail_list } = orderResponse.success().data;
    if (response.isFail() && !snapshot_is) return response; // otherwise only the answer was lost
    const at = response.isSuccess() ? response.success().date_time : snapshoted_at;
    return success({ data: { snapshoted_at: at, check_order_detail_list } });
  },
  applyAnswer: (order, { snapshoted_at, check_order_detail_list: book = [] }) => ({
    ...order,
    snapshot_is: true,
    snapshoted_at,
    check_order_detail_list: applySnapshot(order.check_order_detail_list, book),
  }),
  texts: {
    loading: 'saving',
    logCommand: 'take_snapshot',
    logContent: (no) => `库存快照${no}`,
    verb: '盘点单库存快照',
    logName: '',
  },
} satisfies Operation<Stocktake>;
