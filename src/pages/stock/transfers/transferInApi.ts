import { serverChainPath } from '@/core/server/paths';
import { documentCalls } from '@/machines/documents/calls';
import type { Doc, Line } from '@/machines/documents/description';

/** Goods that a store takes in from another one. */
export interface TransferIn extends Doc {
  out_location_id: string;
  out_location_name: string;
  in_location_id: string;
  in_location_name: string;
  in_storehouse_num?: number;
  in_storehouse_name: string;
  real_in_at: string;
  expected_pay_date: string;
  source: 'APP';
  /** The transfers out whose goods these are. */
  transfer_out_in_list?: { transfer_out_order_id: string; transfer_out_order_no: string }[];
  transfer_in_order_detail_list: TransferInLine[];
}
export interface TransferInLine extends Line {
  exceed_discount_is?: boolean;
  enable_exceed_discount?: boolean;
}
export const transferInCalls = documentCalls<TransferIn>(`${serverChainPath}/transfer_in_orders`, { idBody: 'id' });
export const { find: getTransferInOrders, read: getTransferInOrderDetail } = transferInCalls;
