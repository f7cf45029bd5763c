// How much of what a store ordered has come.
import type { Decimal } from '@/core/numbers';
import { api } from '@/core/server/http';
import { serverPluginPath } from '@/core/server/paths';

export interface ArrivalQuery {
  branch_num: string;
  date_from: string;
  date_to: string;
  offset: number;
}
export interface ArrivalRow {
  item_num?: string | number;
  item_name?: string;
  item_code?: string;
  item_unit?: string;
  request_qty?: Decimal | number;
  transfer_out_qty?: Decimal | number;
  transfer_in_qty?: Decimal | number;
  /** 0.25: a quarter of what was ordered has been sent. */
  transfer_out_rate?: Decimal | number;
}
export interface Arrivals {
  request_qty?: Decimal | number;
  transfer_out_qty?: Decimal | number;
  transfer_in_qty?: Decimal | number;
  chart_list?: { date_str: string; request_qty?: Decimal | number }[];
  detail_list?: ArrivalRow[];
}
export const getVeskoArrivalRateAnalysisData = api.get<ArrivalQuery, Arrivals>(
  `${serverPluginPath}/vesko/request_orders/transfer_in_analysis_v2.json`,
);
