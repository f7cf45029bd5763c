import { bridgeScreens } from '../screensOf';
import { AUDITED, requisitions } from './requisition';
import { shippingState } from './requisitionList';

export { BalanceResult } from './BalanceResult';
export { Requisitions } from './requisitionList';
export { Start } from './Start';
export { WebviewError } from './WebviewError';
export const { Goods, Search, Line, Page } = bridgeScreens(requisitions, (doc) => ({
  places: [
    ['ordering_branch', doc.in_branch_name],
    ['supplying_branch', doc.out_branch_name],
  ],
  lines: [
    ['preparation_person', doc.creator],
    ['preparation_time', doc.created_at],
    ['auditor', doc.auditor],
    ['audit_time', doc.audited_at],
  ],
  state: doc.state_code === AUDITED ? shippingState(doc.sent_state) : undefined,
}));
