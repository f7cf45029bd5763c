// A store asks to send goods back to its centre, or straight to another store.
import { api, withArguments } from '@/core/server/http';
import { serverPluginPath } from '@/core/server/paths';
import type { VeskoLine, VeskoListQuery } from '../lineApi';

export type ApplicationType = '退货申请' | '直调申请';
export interface VeskoInnerOrder {
  inner_order_fid: string;
  /** Who applies: the goods leave its storehouse. */
  branch_num: string | number;
  branch_name: string;
  /** Who receives them. */
  out_branch_num: string | number;
  out_branch_name: string;
  storehouse_num: string | number;
  storehouse_name: string;
  inner_order_type: ApplicationType | '';
  inner_order_reason?: string | number;
  inner_order_reason_name?: string;
  inner_order_memo: string;
  inner_order_create_time: string;
  /** 1 waits for its audit, 3 for the reply, 7 is replied, 15 agreed, 19 and 23 refused. */
  inner_order_state_code: number;
  inner_order_state_name?: string;
  inner_order_approve_memo?: string;
  inner_order_approve_time?: string;
  inner_order_deal_time?: string;
  inner_order_reject_time?: string;
  inner_order_deadline?: string;
  inner_order_details: VeskoLine[];
  images?: { item_num: string | number; url: string }[];
}
export type ApplicationAnswer = Partial<Pick<VeskoInnerOrder, 'inner_order_fid'>>;
const path = `${serverPluginPath}/vesko/inner_orders`;
type ByNumber = { fid: string };
export const getIxoInternalApplyOrderList = api.get<VeskoListQuery & { order_state: string }, VeskoInnerOrder[]>(
  `${path}.json`,
);
export const readIxoInternalApplyOrder = withArguments(
  api.get<ByNumber, VeskoInnerOrder>(`${path}/{fid}.json`),
  (fid: string): ByNumber => ({ fid }),
);
export const createOrder = api.post<VeskoInnerOrder, ApplicationAnswer>(`${path}.json`);
export const updateOrder = api.put<VeskoInnerOrder, ApplicationAnswer>(`${path}.json`);
export const auditOrder = api.put<VeskoInnerOrder, ApplicationAnswer>(`${path}/audit.json`);
export const innerReturnReason = api.get<void, { reason_code: string | number; reason_name: string }[]>(
  `${path}/return_reason.json`,
);
