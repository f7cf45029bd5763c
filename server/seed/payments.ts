// How the seeded orders were paid: some from two purses, and a rider isn't free.
import { minus, num, plus } from '../../src/core/numbers';
import type * as api from '../../src/pages/orders/api';

export const DELIVER_FEE = '6';
/** The order with the fee of its delivery, and each payment with its number at the service that took the money. */
export function charged<O extends api.SalesOrder>(order: O, at: number): O {
  const fee =
    order.source?.startsWith('ONLINE_STORE') && order.fulfillment_type === 'LOCAL_DELIVER' ? DELIVER_FEE : '0';
  const payable = plus(order.order_payable_money, fee);
  const card = at % 3 === 2 && num(payable).gt(30) ? '30' : '0';
  const payment = (payment_type: string, pay_type: string, paid_money: string, more = {}) => ({
    payment_type,
    pay_type,
    payment_money_type: 'COMMON',
    paid_money,
    inout_flag: true,
    ref_payment_id: `${pay_type}${order.id}`,
    ref_payment_no: `${pay_type}${order.order_no ?? ''}`,
    ...more,
  });
  const rest = payment('微信支付', 'WX_PAY', minus(payable, card));
  const member = { customer_card_id: 'card8001', customer_card_no: '8001' };
  return {
    ...order,
    order_money: plus(order.order_money, fee),
    order_payable_money: payable,
    order_settle_money: payable,
    order_income_money: payable,
    order_payment_list: card === '0' ? [rest] : [payment('余额支付', 'BALANCE', card, member), rest],
    money_deduction_item_list:
      fee === '0'
        ? order.money_deduction_item_list
        : [...(order.money_deduction_item_list ?? []), { deduction_item: 'DELIVER_FEE', deduction_value: fee }],
  };
}
