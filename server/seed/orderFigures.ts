// Who sold an order, what kind of sale it is, and what its figures are made of.
import type { Order } from './orderTypes';

const KINDS = ['COMMON', 'COMMON', 'GROUP_BUYING', 'COMMON', 'GROUP_RELAY'];
const methods = ['微信支付', '支付宝支付', '余额支付', '现金支付'];
/** Goods on account: a company's staff member signs for them. */
const signed = {
  payment_type: '挂账',
  enterprise_name: '杭州湖畔会务有限公司',
  enterprise_staff_name: '许安然',
  enterprise_staff_phone: '13588112046',
};
export function withFigures(order: Order, at: number): Order {
  const { source = '', order_function_type, order_list_type = '' } = order;
  const online = ['FULFILLMENT_DELIVERY', 'FUNCTION_TYPE_SHOP'].includes(order_list_type);
  const atTill = ['POS', 'APP'].includes(source);
  const payment = {
    payment_type: atTill ? methods[at % methods.length] : '微信支付',
    ...(order.location_table_title === 'A12' && at % 2 === 0 && signed),
  };
  const isPaid = !['PENDING_PAYMENT', 'CANCELED'].includes(order.financial_status ?? '');
  const isRefunded = order.financial_status === 'REFUNDED';
  const received = (order.order_payment_list ?? []).map((one) => ({
    ...one,
    ...(one.payment_type === '微信支付' && payment),
    payable_money: one.paid_money,
    order_type: 'ORDER',
  }));
  return {
    ...order,
    ...(online && order_function_type === 'COMMON' && { order_function_type: KINDS[at % KINDS.length] }),
    ...(online && at % 9 === 4 && { reserve_is: true }),
    ...(atTill && { pos_staff_id: 'u3', pos_staff_name: '林小满', sale_staff_id: at % 2 ? 'c5' : 'c7' }),
    order_discount_money_list: (order.order_ticket_list ?? []).map(({ discount_title, discount_value }) => ({
      discount_title,
      discount_money: discount_value,
    })),
    payment_discount_money_list: order.payment_discount_money_list?.map((one) => ({
      ...one,
      discount_title: '微信支付立减',
    })),
    order_in_come_money_list:
      isPaid && !isRefunded
        ? received.map(({ payment_type, paid_money }) => ({ in_come_title: payment_type, income_money: paid_money }))
        : [],
    order_payment_list: isPaid
      ? [
          ...received,
          ...(isRefunded ? received.map((one) => ({ ...one, inout_flag: undefined, order_type: 'ORDER_REFUND' })) : []),
        ]
      : [],
  };
}
