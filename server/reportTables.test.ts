import { addDays, formatDate } from '../src/core/dates/dates';
import * as api from '../src/pages/figures/statistics/tablesApi';
import { getOrderDetailSimple } from '../src/pages/selling/orders/api';
import { dataOf, serve } from './core/testServer';

serve('13800000001');

const cents = (rows: readonly object[], field: string) =>
  rows.reduce((sum, row) => sum + Math.round(Number((row as Record<string, unknown>)[field]) * 100), 0);
test('areas, tables, meals and hours make the same sums, today and before', async () => {
  const now = new Date();
  const times = { date_min: `${formatDate(addDays(now, -1))} 00:00:00`, date_max: `${formatDate(now)} 23:59:59` };
  const query = { ...times, query_type_date: 'CHECKOUT', order_status_list: 'NORMAL' } as const;
  const rowsBy = async (query_dimension_of_zone_table: 'ZONE' | 'TABLE') =>
    (await dataOf(api.getTableBusinessStatistics({ ...query, query_dimension_of_zone_table }))).flatMap(
      ({ data_list }) => data_list ?? [],
    );
  const [areas, tables] = [await rowsBy('ZONE'), await rowsBy('TABLE')];
  const periods = (date_type: api.Interval) =>
    dataOf(api.getSessionBusinessStatistics({ ...times, date_type, meal_period_list: '', offset: 0, limit: 24 }));
  const [meals, hours] = [await periods('MEAL_SEGMENT'), await periods('HOUR')];
  const stores = await dataOf(
    api.getAppRealTimeTableStatistics({ ...times, query_type_date: 'CHECKOUT', offset: 0, limit: 1000 }),
  );
  const income = 'business_income_money';
  expect(cents(areas, income)).toBeGreaterThan(0);
  expect(cents(areas, income)).toBe(cents(tables, income));
  expect(cents(meals, income)).toBe(cents(hours, income));
  expect(cents(meals, income)).toBe(cents(stores, income));
  expect(cents(meals, income)).toBeGreaterThan(cents(areas, income));
});
test('a bill of yesterday opens, with the money that the report says', async () => {
  const day = formatDate(addDays(new Date(), -1));
  const [store] = await dataOf(
    api.getAppRealTimeTableStatistics({
      date_min: `${day} 00:00:00`,
      date_max: `${day} 23:59:59`,
      query_type_date: 'CHECKOUT',
      location_id_list: 's2',
      offset: 0,
      limit: 1000,
    }),
  );
  const [bill] = store?.chekout_table_detail_data_list ?? [];
  const { order_no, order_payable_money, location_table_title } = await dataOf(
    getOrderDetailSimple({ id: bill?.order_id ?? '' }),
  );
  expect(bill).toMatchObject({ order_no, table_name: location_table_title });
  expect(Number(bill?.order_payable_money)).toBe(Number(order_payable_money));
});
