import { addDays, formatDate } from '../src/core/dates/dates';
import { num, plus } from '../src/core/numbers';
import { getProductAnalysisData, getProductCostGross } from '../src/pages/figures/reports/goodsApi';
import { dataOf, serve } from './core/testServer';

serve('13800000001');

const day = formatDate(addDays(new Date(), -1)); // today may just have begun
const [from, to] = [`${day} 00:00:00`, `${day} 23:59:59`];
const query = {
  offset: 0,
  limit: 1000,
  query_name: '',
  query_type_date: 'CHECKOUT',
  product_analysis_item_type_list: '',
  product_type_id_list: '',
  pos_staff_id_list: '',
  created_at_min: from,
  created_at_max: to,
  statistics_dimension: 'PRODUCT',
  product_type_dimension: 'FIRST_CATEGORY',
};
const sum = (amounts: readonly string[]) => num(amounts.reduce((all, one) => plus(all, one), '0')).toFixed(2);
async function income(product_mode_type: string, overrides: object = {}) {
  const { sales_analysis_report_list: rows = [] } = await dataOf(
    getProductAnalysisData({ ...query, product_mode_type, ...overrides }),
  );
  for (const row of rows) {
    expect(sum([row.real_total_sales_money, row.total_discount_money])).toBe(row.flow_money);
    for (const below of [row.location_data_list, row.product_data_list])
      if (below) expect(sum(below.map((one) => one.total_sales_money))).toBe(row.real_total_sales_money);
  }
  return sum(rows.map((row) => row.real_total_sales_money));
}
test('however kits, categories and stores are counted, the money is the same', async () => {
  const total = await income('PRODUCT_AND_KIT');
  expect(Number(total)).toBeGreaterThan(0);
  const [kits, alone] = [await income('KIT'), await income('PRODUCT')];
  expect(Number(kits)).toBeGreaterThan(0);
  expect(sum([kits, alone])).toBe(total);
  expect(await income('KIT_PRODUCT')).toBe(kits);
  expect(await income('PRODUCT_AND_KIT_PRODUCT')).toBe(total);
  const byType = { statistics_dimension: 'PRODUCT_TYPE' };
  expect(await income('PRODUCT_AND_KIT', byType)).toBe(total);
  expect(await income('PRODUCT_AND_KIT', { ...byType, product_type_dimension: 'ALL_CATEGORY' })).toBe(total);
  const costs = await dataOf(
    getProductCostGross({ ...query, product_mode_type: 'PRODUCT_AND_KIT', date_min: from, date_max: to }),
  );
  expect(costs.total_sales_money).toBe(total);
});
