// Figures that somebody chose to see.
import { field } from './fields';

export const [channelBusiness, updateChannelBusinessFilter] = field<{ statisticsType: readonly string[] }>(
  'UPDATE_CHANNEL_BUSINESS_FILTER',
  {
    statisticsType: [
      'BUSINESS_INCOME',
      'BUSINESS_DISCOUNTS',
      'BUSINESS_FLOW',
      'VALID_ORDER_COUNT',
      'PRICE_BEFORE_DISCOUNT',
      'PRICE_AFTER_DISCOUNT',
    ],
  },
  { row: 'channelBusiness' },
);
export const [realTimeTableStatistics, updateRealTimeTableStatisticsFilter] = field<{
  real_time_table_list: readonly string[];
}>(
  'REAL_TIME_TABLE_STATISTICS_FILTER',
  {
    real_time_table_list: [
      'ESTIMATE_BUSINESS_RUNNING',
      'PENDING_PAYMENT_ORDER_MONEY',
      'ESTIMATE_TURNOVER',
      'REAL_TIME_OPEN_TABLE_COUNT',
      'REAL_TIME_OPEN_TABLE_RATE',
    ],
  },
  { row: 'realTimeTableStatistics' },
);
export const report = { channelBusiness, realTimeTableStatistics };
