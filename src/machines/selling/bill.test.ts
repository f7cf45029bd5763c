import { times } from '@/core/numbers';
import type { Checkout, Deduction } from '@/core/types/sale';
import {
  amountDue,
  availableBalance,
  billOf,
  changeFor,
  counterBill,
  orderDeductions,
  payTypeOf,
  tableBill,
  titlesIn,
} from './bill';
import { type AmountOwed, cashForNothing, usualMethods } from './methods';
import { spreadRefund } from './refund';

const deduction = (deduction_item: string, deduction_value: number, deduction_title?: string): Deduction => ({
  deduction_item,
  deduction_value,
  deduction_title,
});
test('each deduction has its row', () => {
  const bill: Checkout = {
    id: '',
    total_sale_money: 60,
    order_payable_money: 48.22,
    order_settle_money: 20.1,
    checkout_money_deduction_list: [deduction('ROUND_MONEY', 0.03), deduction('WIPE', 0.5)],
    checkout_item_list: [
      {
        checkout_item_money_deduction_list: [
          deduction('LEVEL_PRICE', 3.2),
          deduction('LIMIT_DISCOUNT', 1.05),
          deduction('TICKET', 5),
          deduction('GIFT', 2),
        ],
      },
    ],
  };
  expect(billOf(counterBill, bill)).toEqual({ goods: '-4.25', coupons: '-5', rounding: '-0.03' });
  expect(billOf(tableBill, bill)).toEqual({ goods: '-6.25', coupons: '-5', rounding: '-0.03', wiped: '-0.5' });
  expect(amountDue(bill)).toBe('28.12');
  expect(billOf(counterBill, { ...bill, checkout_item_list: undefined }).goods).toBe('0'); // never "-0"
});
test('the reductions of a bill are added up by their titles', () => {
  const memberPrice = deduction('LEVEL_PRICE', 3, '会员价');
  const bill: Checkout = {
    id: '1',
    total_sale_money: 150,
    order_payable_money: 120.5,
    checkout_money_deduction_list: [
      deduction('ROUND_MONEY', 0.3),
      deduction('WIPE', 0.2),
      deduction('FULL', 10, '满减'),
    ],
    checkout_item_list: [
      { checkout_item_money_deduction_list: [deduction('LIMIT_DISCOUNT', 5), memberPrice] },
      { checkout_item_money_deduction_list: [memberPrice, deduction('TICKET', 8, '会员价')] },
    ],
  };
  const titles = (row: string) => titlesIn(tableBill, row, bill, ({ deduction_item }) => deduction_item);
  expect(titles('goods')).toEqual([
    { type: 'LIMIT_DISCOUNT', value: '5' },
    { type: '会员价', value: '6' },
  ]);
  expect(titles('coupons')).toEqual([{ type: '会员价', value: '8' }]);
  expect(orderDeductions(tableBill, bill)).toMatchObject([{ deduction_title: '满减' }]);
});
test.each([
  ['50', '16.7'],
  ['33.3', '0'],
  ['33.29', undefined],
  ['', undefined],
  ['五十', undefined],
  ['1.2.3', undefined],
])('cash of "%s" for 33.3 gives back %s', (received, change) => expect(changeFor(33.3, received)).toBe(change));
test.each([
  ['134567890123456789', 'WECHAT'],
  ['2812345678901234', 'ALIPAY'],
  ['3012345678901234', 'ALIPAY'],
  ['6212345678901234567', 'UNION'],
  ['6901234567892', undefined], // of goods
])('payment code %s: %s', (barcode, wallet) => expect(payTypeOf(barcode)).toBe(wallet));
test.each<{ name: string; owing: AmountOwed; expected: string[] }>([
  {
    name: 'a card that has just enough',
    owing: { amountDue: 20, balance: '20', mayUseBalance: true },
    expected: ['SCAN_CODE', 'BALANCE', 'CASH'],
  },
  {
    name: 'a card that lacks a cent',
    owing: { amountDue: 20, balance: '19.99', mayUseBalance: true },
    expected: ['SCAN_CODE', 'CASH'],
  },
  { name: 'a bill that no card may pay', owing: { amountDue: 20, balance: '50' }, expected: ['SCAN_CODE', 'CASH'] },
  {
    name: 'nothing left to pay',
    owing: { amountDue: 0, balance: '50', mayUseBalance: true },
    expected: ['CASH'],
  },
])('the ways to pay with $name', ({ owing, expected }) =>
  expect(usualMethods(owing).flatMap(({ key, disabled }) => (disabled ? [] : key))).toEqual(expected),
);
test('a bill that is settled already is closed with cash', () => {
  const bill: Checkout = { id: '1', total_sale_money: 20, order_payable_money: 20, order_settle_money: 20 };
  expect(cashForNothing(bill, 'SCAN_CODE')).toBe('CASH');
});
test('a balance has two decimals, and leaves out what is frozen', () =>
  expect(
    availableBalance({ balance: 20.1, gift_balance: 3.456, freeze_balance: 0.05, freeze_gift_balance: 0.001 }),
  ).toBe('23.51'));
test.each([
  { amount: 45, payments: [30, 50], shares: ['30.00', '15.00'], left: '0' },
  { amount: 51, payments: [30, 50], shares: ['30.00', '21.00'], left: '0' },
  { amount: 30, payments: [9.999, 50], shares: ['9.99', '20.01'], left: '0' },
  { amount: 90, payments: [30, 50], shares: ['30.00', '50.00'], left: '10' },
  { amount: times('0.333', '1.25', 4), payments: [20, 5], shares: ['0.42', '0.00'], left: '0' },
])('$amount back to payments of $payments', ({ amount, payments, shares, left }) =>
  expect(spreadRefund(amount, payments)).toEqual({ shares, left }),
);
