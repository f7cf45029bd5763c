import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const settlementRoutes = {
  paymentRecords: () => screens().then((all) => all.PaymentRecords),
  paymentRecordsDetail: () => screens().then((all) => all.PaymentRecordsDetail),
  editDocument: () => screens().then((all) => all.EditDocument),
  settleOrder: () => screens().then((all) => all.SettleOrder),
  settleOrderDetail: () => screens().then((all) => all.SettleOrderDetail),
} as const;
export type SettlementRoutes = typeof settlementRoutes;
/** Settlements lead to their payments, movements and top-ups to settlements. */
const either: readonly PermissionFlag[] = ['paymentRecordsQueryEnable', 'settlementOrderQueryEnable'];
export const settlementRights = {
  paymentRecords: 'paymentRecordsQueryEnable',
  paymentRecordsDetail: either,
  settleOrder: 'settlementOrderQueryEnable',
  settleOrderDetail: [
    'settlementOrderQueryEnable',
    'financialEntityRechargeMoneyEnable',
    'financeAccountFlowReadEnable',
    'recordAccountFlowReadEnable',
    'FlowSummaryReadEnable',
  ],
} as const;
