// What was sold, by product and by category, and what it has brought in.
import { api } from '@/core/server/http';
import { serverReportPath } from '@/core/server/paths';

interface GoodsQuery {
  offset: number;
  limit: number;
  location_zone_id?: string;
  location_id_list?: string;
  query_name: string;
  /** How kits count. */
  product_mode_type: string;
  query_type_date: string;
  /** Codes and ids with commas; "": all. */
  product_analysis_item_type_list: string;
  product_type_id_list: string;
  operate_source_list?: string;
  /** FLOW_MONEY_DESC */
  sort_order?: string;
}
export type Mark = 'INCREASE' | 'DECREASE' | 'FLAT';
/** A figure, how it compares with the period before, by how many percent, and what it was then. */
export type Compared<F extends string> = {
  readonly [K in F | `${F}_compare_rate` | `compare_${F}`]: string;
} & { readonly [K in `${F}_data_compare`]: Mark };

export interface AnalysisQuery extends GoodsQuery {
  created_at_min: string;
  created_at_max: string;
  /** "PRODUCT_TYPE": rows are categories. */
  statistics_dimension: string;
  /** "ALL_CATEGORY": those of the second level, too. */
  product_type_dimension: string;
  pos_staff_id_list: string;
  /** What `sort_order` says, in two fields. */
  field?: string;
  is_desc?: boolean;
}
/** What a product sold, in one store or in all. */
export interface SalesFigures {
  total_sales_qty: string;
  flow_money: string;
  total_sales_money: string;
  total_discount_money: string;
}
export interface StoreSold extends SalesFigures {
  location_name: string;
}
export interface ProductSold extends SalesFigures {
  product_title: string;
  location_data_list?: readonly StoreSold[];
}
export interface AnalysisRow {
  product_title: string;
  product_type_name: string;
  second_level_product_type_name: string;
  real_total_sales_qty: string;
  total_sales_qty_percent: string;
  flow_money: string;
  flow_money_percent: string;
  compare_flow_money: string;
  real_total_sales_money: string;
  real_total_sales_money_percent: string;
  compare_real_total_sales_money: string;
  total_discount_money: string;
  total_discount_money_percent: string;
  avg_total_sales_money: string;
  total_cost_money: string;
  total_gross_money: string;
  total_gross_money_rate: string;
  /** Of a product. */
  location_data_list?: readonly StoreSold[];
  /** Of a category. */
  product_data_list?: readonly ProductSold[];
}
export type AnalysisFigure =
  | 'total_flow_money'
  | 'real_total_sales_money'
  | 'total_discount_money'
  | 'real_total_sales_qty';
export const getProductAnalysisData = api.get<AnalysisQuery, { sales_analysis_report_list?: readonly AnalysisRow[] }>(
  `${serverReportPath}/app/sales_analysis.json`,
);

export interface CostQuery extends GoodsQuery {
  date_min: string;
  date_max: string;
}
export interface CostRow {
  product_title: string;
  total_sales_qty: string;
  total_sales_money: string;
  total_flow_money: string;
  total_discount_money: string;
  /** Rates are in percent. */
  discount_rate: string;
  estimate_cost: string;
  after_discount_gross_money: string;
  after_discount_gross_rate: string;
  before_discount_gross_money: string;
  before_discount_gross_rate: string;
  platform_commission: string;
}
export type CostFigure =
  | 'after_discount_gross_money'
  | 'after_discount_gross_rate'
  | 'estimate_cost'
  | 'total_sales_money';
export type CostReport = Compared<CostFigure> & { product_cost_analysis_report_list?: readonly CostRow[] };
export const getProductCostGross = api.get<CostQuery, CostReport>(
  `${serverReportPath}/app/list_order_product_cost_analysis.json`,
);
