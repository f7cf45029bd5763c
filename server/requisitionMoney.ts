// What a store orders is paid from its record account.
import { sum } from '../src/machines/selling/totals';
import { type Decimal, minus, num, toFixedNumber } from '../src/core/numbers';
import type { Requisition } from '../src/pages/stock/requisitions/api';
import { book, money } from './core/funds';
import type { Fund } from './core/fundRecords';
import { payFrom } from './requisitions';

const fundOf = ({ in_location_id: store }: Requisition): Fund | undefined =>
  [...money().funds.values()].find(({ location_id }) => location_id === store);
const worth = ({ request_order_detail_list: lines }: Requisition): Decimal =>
  toFixedNumber(sum(lines, ({ detail_money }) => detail_money));
function move(order: Requisition, amount: Decimal): void {
  const fund = fundOf(order)?.id;
  const of = { ref_business_type: 'TOVI_REQUEST_ORDER', ref_business_id: order.order_no };
  if (fund) book({ ...of, fund, in: 'record', money: amount });
}
payFrom({
  isShort(order) {
    const fund = fundOf(order);
    return fund !== undefined && num(fund.recorded).lt(worth(order));
  },
  pay: (order) => move(order, minus('0', worth(order))),
  payBack: (order) => move(order, worth(order)),
});
