// Customers who want money back: what staff decide, one by one or several at once.
import { type Outcome, takeStep } from '@/components/steps';
import type { ApiResult } from '@/core/server/http';
import { type Decimal, num } from '@/core/numbers';
import { Toast } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
import { sure } from '../api';
import * as api from './afterSaleApi';

/** One decision: about a line, or without one about the delivery fee of the request. */
export interface Item {
  request: Pick<api.RefundRequest, 'order_after_sale_id' | 'order_no' | 'deliver_fee'>;
  line?: Pick<api.RefundLine, 'order_after_sale_detail_num' | 'order_detail_real_money'>;
}
export const keyOf = ({ request, line }: Item): string =>
  `${request.order_after_sale_id} ${line?.order_after_sale_detail_num ?? 'fee'}`;
/** Lines and fees are rounded each for itself, as the server books them. */
export const moneyOf = (items: readonly Item[]): Decimal => {
  const sum = (amounts: readonly api.RefundRequest['deliver_fee'][]) =>
    amounts.reduce((all, one) => all.plus(num(one)), num(0)).dp(2);
  const ofLines = sum(items.map(({ line }) => line?.order_detail_real_money));
  const ofFees = sum(items.map(({ line, request }) => (line ? 0 : request.deliver_fee)));
  return ofLines.plus(ofFees).toFixed();
};
export const typeName = (code?: string): string => t(code === 'ONLY_REFUND' ? 'only_refund' : 'return_and_refund');
export const canDecide = (status: api.RefundStatus): boolean => status === 'PENDING' || status === 'REFUND_FAIL';

/** Whether it was decided in this way: a colleague may have come first, with another decision. */
async function isDecided(
  { request: { order_after_sale_id: id }, line }: Item,
  { agree }: Decision,
): Promise<boolean | undefined> {
  const status = line
    ? await api
        .getOrderAfterSaleDetail({ id, num: line.order_after_sale_detail_num })
        .then(read(({ status: now }) => now))
    : await api.getReadDeliverFee({ id }).then(read(({ deliver_fee_status: now }) => now));
  return status && (agree ? ['AGREED', 'REFUNDING'] : ['REFUSED']).includes(status);
}
const read =
  <T>(status: (data: T) => api.RefundStatus) =>
  (result: ApiResult<T>) =>
    result.isSuccess() ? status(result.success().data) : undefined;

const batchOf = (items: readonly Item[], memo: string): api.Batch => ({
  detail_list: items.flatMap(({ request: { order_after_sale_id, order_no }, line }) =>
    line ? [{ order_after_sale_detail_num: line.order_after_sale_detail_num, order_after_sale_id, order_no }] : [],
  ),
  order_after_sale_id_list: items.flatMap(({ request, line }) => (line ? [] : [request.order_after_sale_id])),
  memo,
});
/** How one line, a fee and several of both are agreed to or refused. */
export type Decision = { agree: true; terms: Partial<api.Terms> } | { agree: false; memo: string };
function send(items: readonly Item[], decision: Decision): Promise<ApiResult<boolean>> {
  const [only, ...more] = items;
  const memo = decision.agree ? (decision.terms.memo ?? '') : decision.memo;
  if (!only || more.length) {
    const batch = batchOf(items, memo);
    return decision.agree
      ? api.orderAfterSaleBatchResolve({ ...batch, restocked: Boolean(decision.terms.restocked) })
      : api.orderAfterSaleBatchReject(batch);
  }
  const { order_after_sale_id } = only.request;
  if (!only.line) {
    const call = decision.agree ? api.orderAfterSaleResolveDeliverFee : api.orderAfterSaleRejectDeliverFee;
    return call({ order_after_sale_id, memo });
  }
  const { order_after_sale_detail_num } = only.line;
  const line = { order_after_sale_id, order_after_sale_detail_num, memo };
  if (!decision.agree) return api.orderAfterSaleReject(line);
  const { refund_type = 'ONLY_REFUND', reason = '', restocked = false } = decision.terms;
  return api.orderAfterSaleResolve({ ...line, refund_type, reason, restocked });
}
/** The money of a request moves once, whatever happens to the answer. */
export function decide(items: readonly Item[], decision: Decision): Promise<Outcome> {
  const verb: TextKey = decision.agree ? 'agree_refund' : 'refuse_refund';
  const numbers = items.map(({ request }) => request.order_no).join(', ');
  const content = `${items.length > 1 ? t('batch') : ''}${t(verb)}[${numbers}]`;
  return takeStep<true>({
    on: `refund ${items.map(keyOf).join()}`,
    name: verb,
    call: async () => sure(await send(items, decision)),
    look: async () => {
      const decided = await Promise.all(items.map((item) => isDecided(item, decision)));
      return decided.every((one) => one === decided[0]) ? decided[0] : undefined;
    },
    log: () => ({ operate_cmd: t('edit'), operate_content: content, operate_func: t('refund_approval') }),
    diary: `退款审批${content}`,
    done: () => void Toast.success(t(decision.agree ? 'refund_success' : 'refuse_refund_success')),
    crash: t('refuse_refund_fail'),
  });
}
