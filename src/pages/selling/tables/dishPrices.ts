// What a dish of an open order costs, and why it costs less than its price.
import { type Amount, type Decimal, minus, num, plus, times } from '@/core/numbers';
import type { MoneyDeduction, TableLine, TableOrder } from './api';

export const sumOf = <T>(rows: readonly T[] | undefined, amount: (row: T) => Amount): Decimal =>
  (rows ?? []).reduce<Decimal>((sum, row) => plus(sum, amount(row)), '0');
/** What these reductions take off together. */
export const deductedBy = (deductions: readonly MoneyDeduction[] | undefined): Decimal =>
  sumOf(deductions, ({ deduction_value }) => deduction_value);

export const GIFT = 'GIFT';
export const isGift = ({ deduction_item }: MoneyDeduction): boolean => deduction_item === GIFT;
export const isGiftEnable = ({ money_deduction_item_list: deductions = [] }: TableLine): boolean =>
  deductions.some(isGift);

export const CHANGED_PRICE = '改价';
export const isChangedPrice = ({ deduction_title }: MoneyDeduction): boolean => deduction_title === CHANGED_PRICE;

const COUPONS = [
  'TICKET',
  'PRODUCT_EXCHANGE_TICKET',
  'VIRTUAL_TICKET_KS',
  'VIRTUAL_TICKET_MT',
  'VIRTUAL_TICKET_DY',
  'VIRTUAL_TICKET_KOU_BEI',
];
/** Paid in part by a coupon: such a dish can't be changed. */
export const isTicketDiscountDetail = ({ money_deduction_item_list: deductions = [] }: TableLine): boolean =>
  deductions.some(({ deduction_item }) => COUPONS.includes(deduction_item));

/** What one piece costs, also after its price was changed. */
export const currentPrice = ({ order_detail_price, money_deduction_item_list: deductions = [] }: TableLine): Decimal =>
  minus(order_detail_price, deductions.find(isChangedPrice)?.deduction_value_price);
/** The money for extras that were chosen with the items of a kit. The price of the kit includes it. */
export const kitExtrasMoney = ({ order_detail_kit_list: items }: TableLine): Decimal =>
  sumOf(items, ({ order_kit_detail_property_list: extras }) =>
    sumOf(extras, ({ property_value_price, property_value_qty }) => times(property_value_price, property_value_qty, 2)),
  );

/** The sum on a table's tile: without reductions of the whole order. */
export const getOverbookingOrderTotalMoney = ({ order }: { order: TableOrder }): number => {
  const total = sumOf(order.detail_list, (line) => {
    const dishMoney = isGiftEnable(line)
      ? kitExtrasMoney(line)
      : times(currentPrice(line), line.order_detail_total_qty, 2);
    return plus(dishMoney, line.order_detail_property_money);
  });
  return Number(num(total).dp(2));
};
