// What a staff member wants to see of the figures, and the business analysis.
import { api } from '../http';
import { serverCorePath, serverReportPath } from '../paths';

/** The choice of home figures. */
export interface AppDataSet {
  staff_id?: string;
  data_overview_field_custom_show_list?: readonly string[];
  /** YEAR_ON_YEAR, or against the last period. */
  sales_trend_compare_type?: string;
  app_home_data_show_type?: string;
}
export const getNewAppData = api.get<{ staff_id: string }, AppDataSet>(
  `${serverReportPath}/data_overview_report/{staff_id}/app_data_set.json`,
);
export const saveNewAppData = api.post<AppDataSet, boolean>(
  `${serverCorePath}/staff_profile_resources/app_data_set.json`,
);

type Columns = Readonly<Record<string, boolean>>;
/** The choice of report columns: one map a report. */
export interface ReportFieldChoice {
  item: 'APP_REPORT_FIELD';
  staff_id?: string;
  business_analysis_field_vo?: Columns;
  customer_order_analysis_field_vo?: Columns;
  oms_order_analysis_field_vo?: Columns;
  deposit_analysis_field_vo?: Columns;
  overview_field_vo?: Columns;
}
const columns = `${serverCorePath}/staff_profile_resources/app_report_field.json`;
export const getTableCustomData = api.get<{ item: 'APP_REPORT_FIELD'; staff_id?: string }, ReportFieldChoice>(columns);
export const saveTableCustomData = api.post<ReportFieldChoice, unknown>(columns);

export interface BusinessQuery {
  date_min: string;
  date_max: string;
  query_type_date?: string;
  location_zone_id?: string;
  location_id_list?: string | readonly string[];
  bar_field?: string;
}
/** One store or one order source of the analysis. */
export interface BusinessRow {
  location_id?: string;
  location_name?: string;
  source?: string;
  order_spent_sum?: string | number;
  order_amount?: string | number;
}
export interface BusinessAnalysis {
  app_business_analysis_location_list?: readonly BusinessRow[];
  app_business_analysis_source_list?: readonly BusinessRow[];
}
const report = `${serverReportPath}/app_business_analysis_report`;
const analysis = <T = unknown>(path: string) => api.get<BusinessQuery, T>(`${report}${path}.json`);
export const getBusinessData = analysis('');
export const getBusinessAnalysisDataV2 = analysis<BusinessAnalysis>('/read_detail_all');
export const getBusiessOrderPriceData = analysis('/read_order_price');
export const getBusiessFlowMoneyData = analysis('/read_flow_money');
export const getBusiessUnrefundData = analysis('/read_unrefund');
export const getBusiessOrderSpentSumData = analysis('/read_order_spent_sum');
export const getBusiessReadPromotionMoneyData = analysis('/read_promotion_money');
export const getBusiessReadTotalRefundMoneyData = analysis('/read_total_refund_money');
export const getBusiessAnalysisReportData = analysis('/read_daily');
export const getBusiessSaleGrossData = analysis('/read_gross_money');
