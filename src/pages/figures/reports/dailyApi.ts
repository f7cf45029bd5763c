import type { BusinessQuery } from '@/core/api/reports';
import { api } from '@/core/server/http';
import { serverReportPath } from '@/core/server/paths';

export type DailyFigure =
  | 'order_spent_sum'
  | 'recharge_amount'
  | 'flow_money'
  | 'promotion_money'
  | 'total_refund_money'
  | 'order_price';
/** Each figure also of the day before, and by how many percent it has changed. */
export type DailyFigures = Partial<
  Readonly<Record<DailyFigure | `last_cycle_${DailyFigure}` | `${DailyFigure}_rate`, string>>
>;
export interface HourRow {
  date_str: string;
  order_spent_sum: string;
  last_cycle_order_spent_sum: string;
}
export interface DailyReport extends DailyFigures {
  order_unrefund_count?: number;
  recharge_count?: number;
  app_business_order_spent_sum_analysis_bar_hour_list?: readonly HourRow[];
  app_business_order_spent_sum_analysis_source_list?: readonly { source: string; order_spent_sum: string }[];
  app_customer_recharge_analysis_level_list?: readonly { level_name: string; recharge_amount: string }[];
  /** The best first. */
  app_business_order_spent_sum_analysis_location_list?: readonly { location_name: string; order_spent_sum: string }[];
  app_business_order_spent_sum_analysis_product_list?: readonly { product_title: string; order_spent_sum: string }[];
}
export const getBusiessAnalysisReportData = api.get<BusinessQuery, DailyReport>(
  `${serverReportPath}/app_business_analysis_report/read_daily.json`,
);
