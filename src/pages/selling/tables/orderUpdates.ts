// The order after a change by staff, with all amounts: `changeOrder` writes it back. A line is found by its number.
import { type Amount, isZero, minus, num, times, toFixedNumber as rounded } from '@/core/numbers';
import type { MoneyDeduction, TableLine, TableOrder } from './api';
import { CHANGED_PRICE, deductedBy, GIFT, isChangedPrice, isGift, kitExtrasMoney } from './dishPrices';
import { moneyOfEach, reComputeOrderDetailByQuantity, reComputeWholeOrder, timestamp } from './orderAmounts';

interface LineUpdate {
  order: TableOrder;
  operateDetail: TableLine;
}
const updateLine = (
  order: TableOrder,
  { order_detail_num: lineNumber }: TableLine,
  update: (line: TableLine) => TableLine,
) =>
  reComputeWholeOrder({
    order: {
      ...order,
      detail_list: order.detail_list?.map((line) => (line.order_detail_num === lineNumber ? update(line) : line)),
    },
  });

export const getChangeQtyOrderUpdate = ({ order, operateDetail, qty }: LineUpdate & { qty: Amount }): TableOrder =>
  updateLine(order, operateDetail, (line) => keepGiftAndPrice(order, withQuantityAndWeight(line, qty)));
const withQuantityAndWeight = (line: TableLine, quantity: Amount): TableLine => {
  const gramsRate = line.order_detail_weight_grams_rate;
  const weight = isZero(gramsRate) ? null : Number(times(quantity, gramsRate));
  return {
    ...reComputeOrderDetailByQuantity(line, quantity),
    order_detail_weight: weight,
    order_unfulfillment_weight: weight,
  };
};

/** With "refund" as `returnType`, what comes back can be sold again. */
export const getReturnOrderUpdate = ({
  order,
  operateDetail,
  returnQty,
  reason,
  returnType,
}: LineUpdate & { returnQty: Amount; reason: string; returnType: string }): TableOrder => ({
  ...updateLine(order, operateDetail, (line) => {
    const remaining = Number(minus(line.order_detail_total_qty, returnQty));
    return {
      ...keepGiftAndPrice(order, reComputeOrderDetailByQuantity(line, remaining)),
      different_unfulfillment_qty: `-${num(returnQty).toString()}`,
      restocked: returnType === 'refund',
    };
  }),
  purge_reason: reason,
});

export const getChangePriceOrderUpdate = ({
  order,
  operateDetail,
  price,
}: LineUpdate & { price: Amount }): TableOrder =>
  updateLine(order, operateDetail, (line) =>
    num(price).eq(num(line.order_detail_price))
      ? withoutDeductions(line, isChangedPrice)
      : withChangedPrice(order, line, price),
  );
/** A changed price replaces all other reductions of the line. */
const withChangedPrice = (order: TableOrder, line: TableLine, price: Amount): TableLine => {
  const money = rounded(times(rounded(price, 8), line.order_detail_total_qty));
  const originalMoney = rounded(times(line.order_detail_price, line.order_detail_total_qty));
  const deduction = manualDeduction(order, {
    deduction_item: 'DISCOUNT',
    deduction_title: CHANGED_PRICE,
    deduction_value: rounded(minus(originalMoney, money)),
    // Not computed from rounded amounts: a kilo costs the same in any quantity.
    deduction_value_price: rounded(minus(line.order_detail_price, price), 8),
  });
  return { ...line, money_deduction_item_list: [deduction] };
};

/** Gives away some of a dish: they get a line of their own, without what is charged once a line. */
export function getGiftOrderUpdate({
  order,
  operateDetail,
  qty,
  reason,
}: LineUpdate & { qty: Amount; reason: string }): TableOrder {
  const lines = order.detail_list ?? [];
  const highestNumber = Math.max(...lines.map(({ order_detail_num }) => Number(order_detail_num)));
  const separateLine = (line: TableLine): TableLine => ({
    ...line,
    order_detail_num: highestNumber + 1,
    order_detail_purge_qty: 0,
    property_list: line.property_list?.map((property) =>
      property.price_rule_type === 'FIXED'
        ? { ...property, property_value_price: 0, property_value_money: 0 }
        : property,
    ),
  });
  return reComputeWholeOrder({
    order: {
      ...order,
      detail_list: lines.flatMap((line) => {
        if (line.order_detail_num !== operateDetail.order_detail_num) return [line];
        const remaining = minus(line.order_detail_total_qty, qty);
        if (num(remaining).lte(0)) return [asGift(order, line, reason)];
        return [
          keepGiftAndPrice(order, withQuantityAndWeight(line, remaining)),
          asGift(order, withQuantityAndWeight(separateLine(line), qty), reason),
        ];
      }),
    },
  });
}
/**
 * Makes the dish itself free. Extras are still paid, also those that the price of a kit includes: of a kit at 32 with
 * extras for 4, the gift is 28.
 */
const asGift = (order: TableOrder, line: TableLine, reason = ''): TableLine => {
  const otherDeductions = withoutDeductions(line, isGift).money_deduction_item_list;
  const dishMoney = times(line.order_detail_price, line.order_detail_total_qty);
  const remainingMoney = minus(dishMoney, deductedBy(otherDeductions));
  const extras = kitExtrasMoney(line);
  // If other reductions have left less than the extras cost, all of it is free: otherwise the gift would change nothing.
  const giftMoney = rounded(num(extras).lt(num(remainingMoney)) ? minus(remainingMoney, extras) : remainingMoney);
  const gift = manualDeduction(order, {
    deduction_item: GIFT,
    deduction_title: '赠送',
    deduction_description: reason,
    deduction_value: giftMoney,
    deduction_value_price: moneyOfEach(giftMoney, line.order_detail_total_qty),
  });
  return { ...line, money_deduction_item_list: [...(otherDeductions ?? []), gift] };
};
export const getUnGiftOrderUpdate = ({
  currentTableOrder: order,
  currentOrderItem,
}: {
  currentTableOrder: TableOrder;
  currentOrderItem: TableLine;
}): TableOrder =>
  updateLine(order, currentOrderItem, (line) => keepGiftAndPrice(order, withoutDeductions(line, isGift)));

/** Puts another customer on the order. Without one, members' prices don't apply. */
export const getTableOrderCustomerUpdate = ({
  currentTableOrder: order,
  customer,
}: {
  currentTableOrder: TableOrder;
  customer: TableOrder['customer'];
}): TableOrder => {
  if (customer) return { ...order, customer };
  const isMemberPrice = ({ deduction_item }: MoneyDeduction) => deduction_item === 'LEVEL_PRICE';
  const detail_list = order.detail_list?.map((line) => keepGiftAndPrice(order, withoutDeductions(line, isMemberPrice)));
  return reComputeWholeOrder({ order: { ...order, customer: null, detail_list } });
};

/** Calls up all dishes that the kitchen holds back. */
export const getCallWaitOrder = ({ order }: { order: TableOrder }): TableOrder => ({
  ...order,
  detail_list: (order.detail_list ?? []).map((line) =>
    line.call_status === 'CALLING' ? { ...line, call_status: 'CALLED' } : line,
  ),
});

/**
 * Computes a gift or a changed price again, after something else about the line has changed: for two dishes at 20 a gift
 * takes 40 off, and once one of them has come back, 20.
 */
const keepGiftAndPrice = (order: TableOrder, line: TableLine): TableLine => {
  const deductions = line.money_deduction_item_list ?? [];
  const gift = deductions.find(isGift);
  if (gift) return asGift(order, line, gift.deduction_description);
  // With other reductions beside it, it stays as it is: `withChangedPrice` would remove them.
  const priceChange = deductions.length === 1 ? deductions.find(isChangedPrice) : undefined;
  if (!priceChange) return line;
  return withChangedPrice(order, line, minus(line.order_detail_price, priceChange.deduction_value_price));
};
const withoutDeductions = (line: TableLine, isRemoved: (deduction: MoneyDeduction) => boolean): TableLine => ({
  ...line,
  money_deduction_item_list: (line.money_deduction_item_list ?? []).filter((deduction) => !isRemoved(deduction)),
});
type ManualFields = Pick<MoneyDeduction, 'deduction_item' | 'deduction_title'> & {
  deduction_description?: string;
  deduction_value: Amount;
  deduction_value_price: Amount;
};
/** A deduction that staff have made by hand: all fields of the services' record, in its order. */
const manualDeduction = (
  order: TableOrder,
  { deduction_item, deduction_title, deduction_description = '', deduction_value, deduction_value_price }: ManualFields,
): MoneyDeduction => {
  const createdAt = timestamp();
  return {
    order_id: order.id,
    deduction_item_num: 0,
    merchant_id: order.merchant_id,
    location_id: order.location_id,
    deduction_item,
    deduction_title,
    deduction_description,
    deduction_value,
    deduction_refund_value: '0',
    deduction_value_price,
    currency: 'CNY',
    deduction_value_type: 'FIXED_AMOUNT',
    deduction_ref_id: null,
    created_at: createdAt,
    updated_at: createdAt,
    deduction_ref_num: 0,
    point_value: null,
    belong_income: null,
    deduction_amount: null,
  };
};
