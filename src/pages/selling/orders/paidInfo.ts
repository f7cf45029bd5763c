// One figure of an order, taken apart.
import { moneyText, phoneText } from '@/components/figures';
import { num, toFixedNumber } from '@/core/numbers';
import { t, type TextKey } from '@/core/texts';
import type { JsonAmount, OrderPayment, SalesOrder } from './api';

export type PaidFigure = 'discount' | 'paySum' | 'payDiscount' | 'orderIncome';
type Part = readonly [label: string | undefined, money: string];
interface Figure {
  title: TextKey;
  parts(order: SalesOrder): Part[];
}
const discountParts = (discounts: SalesOrder['order_discount_money_list'] = []): Part[] =>
  discounts.map(({ discount_title, discount_money }) => [discount_title, moneyText(discount_money)]);

/** What a payment moved, with the platform's commission; money that went back is negative. */
function paidBy(
  { payable_money, order_type = 'ORDER', total_column_is }: OrderPayment,
  commission?: JsonAmount,
): string {
  const isRefundTotal = total_column_is && order_type === 'ORDER_REFUND';
  const sum = num(payable_money).plus(isRefundTotal ? 0 : num(commission));
  return toFixedNumber(order_type === 'ORDER' ? sum : num(0).minus(sum));
}
export const paidFigures: Readonly<Record<PaidFigure, Figure>> = {
  discount: { title: 'order_discount_parts', parts: (order) => discountParts(order.order_discount_money_list) },
  paySum: {
    title: 'payments_in_all',
    parts: ({ order_payment_list: payments = [], platform_commission }) =>
      payments.map((payment) => [payment.payment_type, paidBy(payment, platform_commission)]),
  },
  payDiscount: { title: 'payment_discounts', parts: (order) => discountParts(order.payment_discount_money_list) },
  orderIncome: {
    title: 'order_received',
    parts: ({ order_in_come_money_list: incomes = [] }) =>
      incomes.map(({ in_come_title, income_money }) => [in_come_title, moneyText(income_money)]),
  },
};
/** Who signed for an order on account: name, phone, and whether for a company. Undefined when nobody did. */
export function signerOf({ order_payment_list: payments = [] }: SalesOrder): string | undefined {
  const creditPayment = payments.find(({ payment_type }) => payment_type === '挂账');
  if (!creditPayment) return undefined;
  const { enterprise_staff_name, enterprise_staff_phone, enterprise_name } = creditPayment;
  return [enterprise_staff_name, phoneText(enterprise_staff_phone), t(enterprise_name ? 'for_company' : 'for_person')]
    .filter(Boolean)
    .join('，');
}
