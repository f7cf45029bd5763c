import { searchWithLocation } from '../src/core/api/locations';
import { addDays, formatDate } from '../src/core/dates/dates';
import { minus, num, plus } from '../src/core/numbers';
import {
  getTransferTrack,
  type TransferTrackFigures,
  type TransferTrackQuery,
} from '../src/pages/figures/statistics/transferTrackApi';
import { type TransferOut, transferOutCalls } from '../src/pages/stock/transfers/api';
import { dataOf, serve, signIn } from './core/testServer';

serve('13800000004');

const today = new Date();
const baseQuery: TransferTrackQuery = {
  offset: 0,
  limit: 500,
  date_min: formatDate(addDays(today, -20)),
  date_max: `${formatDate(today)} 23:59:59`,
  out_location_id: 'd1',
  ship_status_list: '',
  in_location_id_list: '',
};
test.each([
  ['by goods', {}],
  ['by stores', { query_dimension: 'LOCATION_SUMMARY' as const }],
  ['of one store', { in_location_id_list: 's2' }],
])('what was tracked %s adds up, also when a page holds less', async (_, narrowed) => {
  const { data: rows, addition } = (await getTransferTrack({ ...baseQuery, ...narrowed })).success();
  const { data: page, addition: pageAddition } = (
    await getTransferTrack({ ...baseQuery, ...narrowed, limit: 2 })
  ).success();
  expect(page).toEqual(rows.slice(0, 2));
  expect(pageAddition).toEqual(addition);
  const sum = rows.reduce((before, row) => plus(before, row.request_order_money), '0');
  expect(num(sum).gt(0)).toBe(true);
  expect(addition).toMatchObject({ count: rows.length, sum: { request_order_money: sum } });
});
test('the money is that of the documents, whatever the goods cost', async () => {
  const tracked = async () => {
    const { sum } = (await getTransferTrack(baseQuery)).success().addition as { sum: TransferTrackFigures };
    return sum.transfer_out_money;
  };
  const before = await tracked();
  const quantities = { use_unit_qty: '2', use_unit_rate: '1', base_unit_qty: '2', detail_money: '7.92' };
  const order = {
    out_location_id: 'd1',
    in_location_id: 's2',
    create_location_id: 'd1',
    out_storehouse_num: 20,
    transfer_out_order_detail_list: [{ product_variant_id: 'v2', ...quantities }],
  };
  await dataOf(transferOutCalls.addAndAudit(order as unknown as TransferOut));
  expect(minus(await tracked(), before)).toBe('7.92');
});
test('a centre can choose each store to which it delivers', async () => {
  const rows = await dataOf(getTransferTrack({ ...baseQuery, query_dimension: 'LOCATION_SUMMARY' }));
  const regions = await dataOf(searchWithLocation({ with_tag: true, chain_filter_headquarters: true }));
  const offered = regions.flatMap(({ location_list }) => location_list ?? []).map(({ name }) => name);
  expect(offered).toEqual(expect.arrayContaining(rows.map(({ in_location_name }) => in_location_name)));
});
test("a store's manager follows what comes to the own stores, and to no other ones", async () => {
  const storesOf = async (phone: string, query: Partial<TransferTrackQuery> = {}) => {
    await signIn(phone);
    const response = await getTransferTrack({ ...baseQuery, ...query, query_dimension: 'LOCATION_SUMMARY' });
    return new Set(response.success().data.map(({ in_location_name }) => in_location_name));
  };
  expect([...(await storesOf('13800000004'))]).toContain('鲜禾里·滨江星光大道店');
  const stores = await storesOf('13800000003');
  expect(stores.size).toBe(2);
  expect([...stores]).not.toContain('鲜禾里·滨江星光大道店');
  expect((await storesOf('13800000003', { out_location_id: 's3' })).size).toBe(1);
});
