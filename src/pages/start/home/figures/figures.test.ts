import type { HomeDay } from '@/core/api/home';
import { showNum } from './figures';

test.each<[string, string | number | undefined, HomeDay, string]>([
  ['ORDER_AMOUNT', 12, 'today', '12'],
  ['REFUND_ORDER_COUNT', '3.0', 'today', '3.0'],
  ['BUSINESS_INCOME_MONEY', 12.345, 'today', '12.35'],
  ['BUSINESS_INCOME_MONEY', '0.00', 'today', '0.00'],
  ['BUSINESS_INCOME_MONEY', 0, 'today', '-'],
  ['REAL_TIME_BUSINESS_INCOME_MONEY', 12, 'today', '12.00'],
  ['REAL_TIME_BUSINESS_INCOME_MONEY', 12, 'yesterday', '-'],
  ['TOTAL_GROSS_MONEY_RATE', '27.851', 'yesterday', '27.85%'],
  ['TOTAL_GROSS_MONEY_RATE', undefined, 'today', '-'],
  ['UNHEARD_OF', 5, 'today', '5.00'],
])('%s of %s %s: %s', (data_overview_field, amount_sum, day, text) =>
  expect(showNum({ data_overview_field, amount_sum }, day)).toBe(text),
);
