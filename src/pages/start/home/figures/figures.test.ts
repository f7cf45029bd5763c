import type { HomeDay } from '@/core/api/home';
import { showNum } from './figures';

test.each<{ data_overview_field: string; amount_sum: string | number | undefined; day: HomeDay; text: string }>([
  { data_overview_field: 'ORDER_AMOUNT', amount_sum: 12, day: 'today', text: '12' },
  { data_overview_field: 'REFUND_ORDER_COUNT', amount_sum: '3.0', day: 'today', text: '3.0' },
  { data_overview_field: 'BUSINESS_INCOME_MONEY', amount_sum: 12.345, day: 'today', text: '12.35' },
  { data_overview_field: 'BUSINESS_INCOME_MONEY', amount_sum: '0.00', day: 'today', text: '0.00' },
  { data_overview_field: 'BUSINESS_INCOME_MONEY', amount_sum: 0, day: 'today', text: '-' },
  { data_overview_field: 'REAL_TIME_BUSINESS_INCOME_MONEY', amount_sum: 12, day: 'today', text: '12.00' },
  { data_overview_field: 'REAL_TIME_BUSINESS_INCOME_MONEY', amount_sum: 12, day: 'yesterday', text: '-' },
  { data_overview_field: 'TOTAL_GROSS_MONEY_RATE', amount_sum: '27.851', day: 'yesterday', text: '27.85%' },
  { data_overview_field: 'TOTAL_GROSS_MONEY_RATE', amount_sum: undefined, day: 'today', text: '-%' },
  { data_overview_field: 'UNHEARD_OF', amount_sum: 5, day: 'today', text: '5.00' },
])('$data_overview_field of $amount_sum $day: $text', ({ data_overview_field, amount_sum, day, text }) =>
  expect(showNum({ data_overview_field, amount_sum }, day)).toBe(text),
);
