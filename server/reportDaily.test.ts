import { addDays, formatDate } from '../src/core/dates/dates';
import { getBusiessAnalysisReportData } from '../src/pages/figures/reports/dailyApi';
import { getNewReceiptStatisticsData } from '../src/pages/figures/reports/receiptsApi';
import { cents, sumOf } from './core/ledger';
import { dataOf, serve } from './core/testServer';

serve('13800000001');

test('the lists of a day make its revenue and top-ups, which are the money that came in', async () => {
  const day = formatDate(addDays(new Date(), -2));
  const [first, last] = [`${day} 00:00:00`, `${day} 23:59:59`];
  const daily = await dataOf(getBusiessAnalysisReportData({ date: 'custom', date_min: first, date_max: last }));
  const receipts = (business_function_type_list: string) =>
    dataOf(
      getNewReceiptStatisticsData({
        created_at_min: first,
        created_at_max: last,
        query_date_type: 'CHECKOUT',
        business_function_type_list,
      }),
    );
  const incomes = (rows: readonly { order_spent_sum: string }[] = []) =>
    sumOf(rows, (row) => cents(row.order_spent_sum));
  const revenue = cents(daily.order_spent_sum);
  expect(revenue).toBeGreaterThan(0);
  expect(incomes(daily.app_business_order_spent_sum_analysis_bar_hour_list)).toBe(revenue);
  expect(incomes(daily.app_business_order_spent_sum_analysis_source_list)).toBe(revenue);
  expect(incomes(daily.app_business_order_spent_sum_analysis_location_list)).toBe(revenue);

  const { item_type_detail_list: types = [], payment_method_list: methods = [] } = await receipts('');
  const topUps = cents(types.find(({ item_type }) => item_type === '储值')?.money);
  expect(topUps).toBeGreaterThan(0);
  expect(sumOf(types, ({ money }) => cents(money))).toBe(revenue + topUps);
  expect(sumOf(methods, (row) => cents(row.sub_total))).toBe(revenue + topUps);
  const { payment_method_list: depositMethods = [] } = await receipts('DEPOSIT');
  expect(sumOf(depositMethods, (row) => cents(row.sub_total))).toBe(topUps);
});
