import { api } from '@/core/server/http';
import { serverReportPath } from '@/core/server/paths';
import type { Receipts } from './api';

export interface ShiftQuery {
  created_at_min: string;
  created_at_max: string;
  offset: number;
  limit: number;
  location_zone_id?: string;
  location_id_list?: string;
  /** Who opened the shifts: ids with commas; "": all. */
  staff_id_list: string;
  handover_staff_id_list: string;
  /** Whether they have been handed over. */
  handover_query: 'true' | 'false' | '';
}
export interface HandoverShift {
  sale_shift_no: string;
  sale_shift_date_min: string;
  sale_shift_date_max?: string;
  location_name: string;
  receipt_money: string;
  handover_staff_name?: string;
  terminal_id?: string;
  handover_is: boolean;
}
const receipts = `${serverReportPath}/receipt_statistics`;
export const getHandoverStatistics = api.get<ShiftQuery, HandoverShift[]>(`${receipts}/handover.json`);

export interface SoldRow {
  /** Name of the category or product. */
  type: string;
  receipt_money: string;
  discount_money: string;
  flow_money: string;
}
export interface MemberRow {
  type: string;
  /** A count or an amount. */
  ref_data: string;
}
/** What one way of paying took in. */
export interface ShiftPayment extends Receipts {
  item_type: string;
}
export interface HandoverDetail {
  sale_shift_no: string;
  sale_shift_date_min: string;
  sale_shift_date_max: string;
  handover_staff_name: string;
  cash_money: string;
  start_money: string;
  deposit_money: string;
  take_out_money: string;
  real_money: string;
  handover_detail_receipt_product_sale_list?: readonly SoldRow[];
  handover_detail_receipt_product_list?: readonly SoldRow[];
  handover_detail_item_deposit_list?: readonly MemberRow[];
  handover_detail_item_consume_list?: readonly MemberRow[];
  receipt_statistics_item_map?: Readonly<Record<string, ShiftPayment>>;
}
export const getHandoverDetails = api.get<{ sale_shift_no: string }, HandoverDetail>(
  `${receipts}/handover_detail.json`,
);
