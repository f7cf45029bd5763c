import { currentUser, type User } from '@/core/rights/user';
import { fakeServer } from '@/core/server/fakeServer';
import { store as appStore } from '@/core/store';
import { login, nobody } from '@/core/store/user';
import { sampleLine } from '@/machines/documents/testing/sample';
import type { Requisition, RequisitionLine } from './api';
import { requisition } from './requisition';
import {
  arrivalDate,
  newRequisition,
  orderableDateString,
  pricesHidden,
  changeDelivery,
  changeStore,
} from './storeAndCentre';

const now = new Date(2024, 1, 28, 9, 5, 7);
const inTwoDays = { request_rule_time_list: [{ expect_in_days: 2 }] };

test.each([
  [inTwoDays, '2024-03-01 09:05:07'],
  [{ request_rule_time_list: [{ expect_in_days: '' as unknown as number }] }, '2024-02-28 09:05:07'],
  [{}, '2024-02-28 09:05:07'],
  [null, '2024-02-28 09:05:07'],
])('the earliest delivery by %j', (control, time) => expect(arrivalDate(control, now)).toBe(time));

const fresh = newRequisition(now);
test.each<{ order: Requisition; time: string; control: object; isAccepted: boolean }>([
  { order: fresh, time: '2024-03-01 09:05:07', control: inTwoDays, isAccepted: false },
  { order: fresh, time: '2024-03-01 09:06:07', control: inTwoDays, isAccepted: true },
  { order: fresh, time: '2024-02-01 00:00:00', control: {}, isAccepted: true },
  { order: { ...fresh, id: '5' }, time: '2024-02-01 00:00:00', control: inTwoDays, isAccepted: true },
])('$#: delivery at $order', ({ order, time, control, isAccepted }) =>
  expect(changeDelivery(order, time, control, now)).toEqual(
    isAccepted ? { ...order, expected_in_at: time } : expect.any(String),
  ),
);

const centre = { id: '1', name: '中心' };
const [ownStore, otherStore] = [
  { id: '7', name: '店' },
  { id: '8', name: '另一店' },
];
const filled: Requisition = {
  ...fresh,
  in_location_id: '7',
  out_location_id: '1',
  out_location_name: '中心',
  request_at: '2024-02-20',
  memo: '急',
  salesman_staff_id: '3',
  request_order_detail_list: [{} as RequisitionLine],
};
const choose = (order: Requisition, store = otherStore, by: Parameters<typeof changeStore>[2] = centre) =>
  changeStore(order, store, by, '2024-03-01 09:05:07');
test('with another store, a new requisition begins again; a saved one keeps its header, but for the delivery', () => {
  const place = {
    in_location_id: '8',
    out_location_id: '1',
    expected_in_at: '2024-03-01 09:05:07',
    request_order_detail_list: [],
  };
  expect(choose(filled)).toMatchObject({ ...place, request_at: '2024-02-20', memo: '', salesman_staff_id: '' });
  expect(choose({ ...filled, id: '5' })).toMatchObject({ ...place, id: '5', memo: '急', salesman_staff_id: '3' });
});
test('the same store changes nothing but its centre', () => {
  expect(choose(filled, ownStore)).toBe(filled);
  expect(choose(filled, ownStore, { id: '2', name: '新中心' })).toEqual({
    ...filled,
    out_location_id: '2',
    out_location_name: '新中心',
  });
});
test('a centre that was not known comes when the same store is chosen again', () => {
  expect(choose({ ...filled, out_location_name: '' }, ownStore)).toMatchObject({
    ...filled,
    out_location_name: '中心',
  });
});
test('a store without an open centre is refused', () => {
  expect(choose(filled, otherStore, null)).toBe('当前门店没有配送中心');
  expect(choose(filled, otherStore, { ...centre, close_is: true })).toBe('发货门店已闭店，请联系总部');
});
test('a requisition that has waited takes its goods from the centre that supplies its store today', async () => {
  const calls = fakeServer({
    'locations/distribution_center/7.json': { data: { id: '2', name: '新中心' } },
    'products/variants.json': { data: [] },
    'request_rule/read_by_location_id.json': { data: null },
  });
  const order = { ...filled, request_order_detail_list: [{ product_variant_id: 'A' } as RequisitionLine] };
  const refreshed = await requisition.page.refresh(order, currentUser());
  expect(refreshed.applyTo(order)).toMatchObject({ out_location_id: '2', out_location_name: '新中心' });
  expect(calls.map(({ query }) => query.out_location_id)).not.toContain('1');
});

test.each([
  ['today, while it is new', undefined, '6'],
  ['the day on which it was saved', '5', '2'],
])('the goods of a requisition have the price of %s', async (_, id, money) => {
  fakeServer({
    'locations/distribution_center/7.json': { data: centre },
    'products/variants.json': { data: [{ id: 'A', chain_price: '3', product_variant_psi: { base_unit: '瓶' } }] },
    'products/variants/price.json': { data: [] },
  });
  const order = { ...filled, id, request_order_detail_list: [sampleLine('A', '2', '1')] };
  const [line] = (await requisition.page.refresh(order, currentUser())).applyTo(order).request_order_detail_list;
  expect(line?.detail_money).toBe(money);
});
test.each([
  ['that may only order from its templates finds only their goods', '7', 'A,B'],
  ['without that limit finds all goods', '8', undefined],
])('a store %s', async (_, in_location_id, ids) => {
  const templates = [{ id: '1', request_template_detail_id_list: ['A', 'B'] }];
  const calls = fakeServer({ 'request_template.json': { data: templates }, 'products/variants.json': { data: [] } });
  const settings = { request_template_required: true, request_template_location_id_list: ['7'] };
  const ask = { by: 'text', value: '菜', offset: 0, limit: 20 } as const;
  await requisition.lines.loadGoods(ask, { ...fresh, in_location_id }, { ...currentUser(), settings });
  expect(calls.at(-1)?.query.id_list).toBe(ids);
});

test.each([
  ['NO_LIMIT', undefined, '不限'],
  ['FIXED_WEEK', '7,8,1', '周日，，周一'],
  ['FIXED_WEEK', undefined, ''],
  ['FIXD_DAY', '1,15', '1,15'],
])('order days %s %s', (order_date_type, order_date_value, days) =>
  expect(orderableDateString({ order_date_type, order_date_value })).toBe(`可要货日期:${days}`),
);

test('prices are hidden from the stores on the list, never from their centre', () => {
  const settings = { request_price_no_display: true, request_price_no_display_location_id_list: ['7'] };
  const seenBy = (user: Partial<User>, store: string) =>
    !pricesHidden({ settings, workplace: 'COMMON', ...user } as User, store);
  expect([
    seenBy({}, '7'),
    seenBy({}, '8'),
    seenBy({ workplace: 'COMMONDISTRIBUTION' }, '7'),
    seenBy({ settings: {} }, '7'),
  ]).toEqual([false, true, true, true]);
});
test('the list of a region holds the requisitions of its own stores', () => {
  const branch = { id: 'z1', name: '城西', parent_id: 'z0', location_zone_id: 'z1' };
  appStore.dispatch(login({ ...nobody, branch }));
  const { initialFilter, toQuery } = requisition.list;
  const query = toQuery({ ...initialFilter, offset: 0, limit: 20 }, currentUser());
  expect(query).toMatchObject({ current_location_zone_id: 'z1', in_location_id_list: '' });
});
