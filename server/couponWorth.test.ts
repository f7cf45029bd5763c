import type { CouponRecord } from '../src/pages/customers/marketing/coupons/couponRecord';
import { type BillLine, worthOf } from './couponWorth';

const line = (id: string, quantity: string, money: string, category = 'c1'): BillLine => ({
  product_id: id,
  variant_id: id,
  categories: [category],
  collections: category === 'c2' ? ['k1'] : [],
  quantity,
  money,
});
const cart = [line('tea', '2', '20'), line('cake', '1', '15', 'c2'), line('rice', '1', '5.01')];
const context = { store: 's1', customer: 'c1', groups: ['l2'], since: '2026-01-01 10:00:00', today: 0 };
const template = (discount: Partial<CouponRecord['discount']>, times: CouponRecord['discount_ticket_time_list'] = []) =>
  ({
    discount_id: 'd1',
    discount_ticket_time_list: times,
    discount: {
      discount_title: '',
      discount_type: 'MONEY',
      discount_suitable_to: 'ALL_PRODUCT',
      active_is: true,
      saleChannelList: [{ sale_channel_id: '1', sale_channel_name: 'POS' }],
      ...discount,
    },
  }) satisfies CouponRecord;
const cakes = { productTypeList: [{ id: 'c2' }], discount_suitable_to: 'APPOINT_PRODUCT_TYPE_AND_PRODUCT' } as const;
test.each<[string, Partial<CouponRecord['discount']>, readonly string[] | string]>([
  ['money, spread over all lines to the cent', { money: '10' }, ['5', '3.75', '1.25']],
  ['money for one category', { money: '20', ...cakes }, ['0', '15', '0']],
  [
    'a tenth less, with a limit',
    { discount_type: 'PERCENT', discount: '9', enbaleLimitMaxDiscount: true, limitMaxDiscount: '4' },
    ['2', '1.5', '0.5'],
  ],
  [
    'the dearest piece free',
    { discount_type: 'FREE_PASS', discount_rule: 'PRICE_ORDER_DESC', max_discount_qty: '1' },
    ['0', '15', '0'],
  ],
  [
    'two cheapest pieces for a yuan',
    { discount_type: 'REDUCED_TO', money: '1', discount_rule: 'PRICE_ORDER_ASC_FIRST', max_discount_qty: '2' },
    ['9', '0', '4.01'],
  ],
  [
    'tea, and the cake at half price',
    {
      discount_type: 'PURCHASE_A_GIFT_B',
      minQty: '2',
      gift_qty: '1',
      gift_type: 'PERCENT',
      gift_value: '5',
      giftProductTypeList: [{ id: 'c2' }],
    },
    ['0', '7.5', '0'],
  ],
  [
    'of three pieces one for the other two',
    {
      discount_type: 'PURCHASE_A_GIFT_B',
      productTypeList: [{ id: 'c1' }],
      discount_suitable_to: 'APPOINT_PRODUCT_TYPE_AND_PRODUCT',
      minQty: '2',
      gift_qty: '2',
      gift_type: 'MONEY',
      gift_value: '1',
      discount_rule: 'PRICE_ORDER_DESC_FIRST',
      giftProductTypeList: [{ id: 'c1' }],
    },
    ['9', '0', '0'],
  ],
  [
    'one tea of two where each is taken once',
    {
      discount_type: 'PRODUCT_EXCHANGE',
      exchange_type: 'OPTIONAL',
      max_discount_qty: '2',
      productVariantList: [{ product_id: 'tea', product_variant_id: 'tea', product_variant_qty: '1', mode: 'NORMAL' }],
    },
    ['10', '0', '0'],
  ],
  [
    'fixed goods that are not all there',
    {
      discount_type: 'PRODUCT_EXCHANGE',
      exchange_type: 'FIXED',
      productVariantList: [{ product_id: 'tea', product_variant_id: 'tea', product_variant_qty: '3', mode: 'NORMAL' }],
    },
    '请先添加全部兑换商品',
  ],
  ['too little bought', { money: '10', enableMinMoney: true, minMoney: '40.02' }, '未达到使用门槛'],
  [
    'another store',
    { money: '10', location_suitable_to: 'APPOINT_LOCATION_COLLECTION', locationList: [{ id: 's2' }] },
    '该门店不可用',
  ],
  [
    'money for one collection',
    { money: '5', discount_suitable_to: 'APPOINT_PRODUCT_COLLECTION', productCollectionList: [{ id: 'k1' }] },
    ['0', '5', '0'],
  ],
  [
    'for members of another level',
    { money: '10', customerRange: 'APPOINT_CUSTOMER_IDENTITY', customerLevelList: [{ id: 'l3' }] },
    '该客户不可用',
  ],
  ['delivered orders only', { money: '10', scene_suitable_to: ['DELIVERY'] }, '到店消费不可用'],
  [
    'on other days',
    { money: '10', use_cycle_repeat_value: [String((new Date().getDay() + 6) % 7 || 7)] },
    '不在可用时段',
  ],
  ['online only', { money: '10', saleChannelList: [] }, '该渠道不可用'],
  ['received long ago', { money: '10', dateType: 'DATE_EXPIRED', useAfterDay: '0', expiredDay: '3' }, '不在有效期内'],
])('%s', (_, discount, expected) => {
  expect(worthOf(template(discount), cart, context)).toEqual(expected);
});
test('an amount that somebody typed can be reduced, but is no piece that is free', () => {
  const typed = { ...line('', '1', '40'), categories: [] };
  expect(worthOf(template({ money: '10' }), [typed], context)).toEqual(['10']);
  expect(worthOf(template({ discount_type: 'FREE_PASS' }), [typed], context)).toBe('没有可用商品');
});
test('add-ons are discounted where the template says so', () => {
  const tea = { ...line('tea', '1', '12'), extras: '2' };
  const half = { discount_type: 'PERCENT', discount: '5' } as const;
  expect(worthOf(template(half), [tea], context)).toEqual(['5']);
  expect(worthOf(template({ ...half, property_discount_is: true }), [tea], context)).toEqual(['6']);
});
