import type { Decimal } from '@/core/numbers';
import { api } from '@/core/server/http';
import { serverChainStockPath } from '@/core/server/paths';

/** What became of ordered goods on their way to the stores: each step as a count and as money. */
export interface TransferTrackFigures {
  request_order_qty?: Decimal;
  request_order_money?: Decimal;
  transfer_out_qty?: Decimal;
  transfer_out_money?: Decimal;
  direct_delivery_qty?: Decimal;
  direct_delivery_money?: Decimal;
  transfer_in_qty?: Decimal;
  transfer_in_money?: Decimal;
  diff_qty?: Decimal;
  diff_money?: Decimal;
}
export interface TransferTrackLine extends TransferTrackFigures {
  product_title: string;
  /** Where each store is counted by itself. */
  in_location_name?: string;
  inventory_unit?: string;
}
export interface TransferTrackQuery {
  offset: number;
  limit: number;
  date_min: string;
  date_max: string;
  order_no?: string;
  ship_status_list: string;
  /** Absent: the goods of all stores together. */
  query_dimension?: 'LOCATION_SUMMARY';
  /** Only with a dimension. */
  only_query_relate_is?: boolean;
  out_location_id?: string;
  current_location_zone_id?: string;
  in_location_id_list: string;
}
export const getTransferTrack = api.get<TransferTrackQuery, TransferTrackLine[]>(
  `${serverChainStockPath}/transfer_reports/track/list.json`,
);
