// Goods on their way from one branch to another.
import type { Decimal } from '@/core/numbers';
import { api, withArguments } from '@/core/server/http';
import { serverPluginPath } from '@/core/server/paths';
import type { VeskoLine, VeskoListQuery } from '../lineApi';

interface Branches {
  in_branch_num: string | number;
  in_branch_name: string;
  out_branch_num: string | number;
  out_branch_name: string;
  storehouse_num: string | number;
  storehouse_name: string;
}
export interface VeskoInOrder extends Branches {
  in_order_fid: string;
  /** 1 waits for its audit, 3 is audited, 7 is void. */
  in_order_state_code: number;
  out_storehouse_name?: string;
  in_order_creator: string;
  in_order_create_time: string;
  in_order_auditor?: string;
  in_order_audit_time?: string;
  in_order_memo?: string;
  in_order_total_money?: Decimal | number;
  in_order_details: VeskoLine[];
}
export interface VeskoOutOrder extends Branches {
  out_order_fid: string;
  /** 1 waits for its audit, 3 is audited, 5 is void. */
  out_order_state_code: number;
  out_order_creator: string;
  out_order_create_time: string;
  out_order_auditor?: string;
  out_order_audit_time?: string;
  out_order_proposer?: string;
  out_order_memo?: string;
  out_order_details: VeskoLine[];
}
type BranchNumbers = { in_branch_num: string; out_branch_num: string; storehouse_num: string };
export type InOrderSave = BranchNumbers & {
  in_order_details: Partial<VeskoLine>[];
  in_order_creator: string;
  in_order_proposer: string;
  in_order_memo: string;
  in_order_date: string;
};
type InOrderUpdate = {
  in_order_details: VeskoLine[];
  in_order_operator: string;
  in_order_memo: string;
  in_order_fid: string;
  storehouse_num: string | number;
};
export type OutOrderSave = BranchNumbers & {
  out_order_details: Partial<VeskoLine>[];
  out_order_creator: string;
  out_order_proposer: string;
  out_order_memo: string;
  out_order_date: string;
};
type OutOrderUpdate = {
  out_order_fid: string;
  out_order_proposer: string;
  out_order_operator: string;
  out_order_details: VeskoLine[];
  out_order_memo: string;
  out_order_date: string;
};
type ListQuery = VeskoListQuery & { state_codes: string };
type ByNumber = { fid: string };
const numbered = (fid: string): ByNumber => ({ fid });
const ins = `${serverPluginPath}/vesko/in_orders`;
type InAnswer = Partial<Pick<VeskoInOrder, 'in_order_fid'>>;
export const getIxoTransferInOrderList = api.get<ListQuery, VeskoInOrder[]>(`${ins}.json`);
export const readIxoTransferInOrder = withArguments(api.get<ByNumber, VeskoInOrder>(`${ins}/{fid}.json`), numbered);
export const saveIxoTransferInOrder = api.post<InOrderSave, InAnswer>(`${ins}.json`);
export const updateIxoTransferInOrder = api.put<InOrderUpdate, InAnswer>(`${ins}.json`);
export const auditIxoTransferInOrder = api.put<InOrderUpdate, InAnswer>(`${ins}/audit.json`);
export const saveAndAuditIxoTransferInOrder = api.post<InOrderSave, InAnswer>(`${ins}/save_and_audit.json`);

const outs = `${serverPluginPath}/vesko/out_orders`;
type OutAnswer = Partial<Pick<VeskoOutOrder, 'out_order_fid'>>;
export const getIxoTransferOutOrderList = api.get<ListQuery, VeskoOutOrder[]>(`${outs}.json`);
export const readIxoTransferOutOrder = withArguments(api.get<ByNumber, VeskoOutOrder>(`${outs}/{fid}.json`), numbered);
export const saveIxoTransferOutOrder = api.post<OutOrderSave, OutAnswer>(`${outs}.json`);
export const saveAndAuditIxoTransferOutOrder = api.post<OutOrderSave, OutAnswer>(`${outs}/save_and_audit.json`);
export const updateIxoTransferOutOrder = api.put<OutOrderUpdate, OutAnswer>(`${outs}.json`);
export const auditIxoTransferOutOrder = api.put<OutOrderUpdate, OutAnswer>(`${outs}/audit.json`);
