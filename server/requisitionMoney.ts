// What a store orders is paid from its record account.
import { type Decimal, minus, num, plus, toFixedNumber } from '../src/core/numbers';
import { sum } from '../src/machines/selling/cartAmounts';
import type { Requisition } from '../src/pages/stock/requisitions/api';
import { branchNumbered } from './core/bridge';
import { AUDITED, requisitions as bridged, UNSENT } from './core/bridgeRequisitions';
import type { Fund } from './core/fundRecords';
import { book, finances } from './core/funds';
import { payFrom, unsentWorth } from './requisitions';

const fundOf = ({ in_location_id: store }: Requisition): Fund | undefined =>
  [...finances().funds.values()].find(({ location_id }) => location_id === store);
const totalOf = ({ request_order_detail_list: lines }: Requisition): Decimal =>
  toFixedNumber(sum(lines, ({ detail_money }) => detail_money));
function moveMoney(order: Requisition, amount: Decimal): void {
  const fund = fundOf(order)?.id;
  const reference = { ref_business_type: 'TOVI_REQUEST_ORDER', ref_business_id: order.order_no };
  if (fund) book({ ...reference, fund, in: 'record', money: amount });
}
/** What has left a store's record account for goods that nobody has sent yet, over the bridge or without it. */
export const frozenOf = ({ location_id }: Fund): Decimal =>
  bridged
    .all()
    .filter(
      (requisition) =>
        requisition.request_order_state_code === AUDITED && requisition.request_order_transfer_state === UNSENT,
    )
    .filter(({ branch_num }) => branchNumbered(branch_num)?.location === location_id)
    .reduce((all, one) => plus(all, one.request_order_total_money), unsentWorth(location_id));
payFrom({
  isShort(order) {
    const fund = fundOf(order);
    return fund !== undefined && num(fund.recorded).lt(totalOf(order));
  },
  pay: (order) => moveMoney(order, minus('0', totalOf(order))),
  payBack: (order) => moveMoney(order, totalOf(order)),
});
