import { missingRight } from '@/core/rights/guards';
import type { Guard } from '@/core/rights/guardTypes';
import { getSettlementOrderQueryEnable, type PermissionFlag } from '@/core/rights/permission';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
/** Settlements of any kind are also opened from movements and top-ups. */
const leading: readonly PermissionFlag[] = [
  'financialEntityRechargeMoneyEnable',
  'financeAccountFlowReadEnable',
  'recordAccountFlowReadEnable',
  'FlowSummaryReadEnable',
];
/** Payments are also opened from their settlements, and from requisitions that wait for them. */
const paying: readonly PermissionFlag[] = [
  'paymentRecordsQueryEnable',
  'settlementOrderQueryEnable',
  ...leading,
  'requestOrderEditEnable',
];
/** Each kind has its right. */
const ofKind: Guard = (visitor, { settlement_type: type }) =>
  getSettlementOrderQueryEnable().includes(String(type)) ? undefined : missingRight(visitor, leading);
export const settlementRoutes = {
  ...routesOf('paymentRecordsQueryEnable', {
    paymentRecords: () => screens().then((all) => all.PaymentRecords),
  }),
  ...routesOf(
    paying,
    {
      paymentRecordsDetail: () => screens().then((all) => all.PaymentRecordsDetail),
    },
    'paymentRecords',
  ),
  ...routesOf('settlementOrderQueryEnable', {
    settleOrder: () => screens().then((all) => all.SettleOrder),
  }),
  ...routesOf(
    ofKind,
    {
      settleOrderDetail: () => screens().then((all) => all.SettleOrderDetail),
    },
    'settleOrder',
  ),
  ...routesOf('opener', {
    editDocument: () => screens().then((all) => all.EditDocument),
  }),
};
export type SettlementRoutes = typeof settlementRoutes;

declare module '@/core/routes' {
  interface Routes extends SettlementRoutes {}
}
