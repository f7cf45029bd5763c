import type { PermissionFlag } from '@/core/rights/permission';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
/** Settlements lead to their payments, movements and top-ups to settlements. */
const either: readonly PermissionFlag[] = ['paymentRecordsQueryEnable', 'settlementOrderQueryEnable'];
export const settlementRoutes = {
  ...routesOf('paymentRecordsQueryEnable', {
    paymentRecords: () => screens().then((all) => all.PaymentRecords),
  }),
  ...routesOf(
    either,
    {
      paymentRecordsDetail: () => screens().then((all) => all.PaymentRecordsDetail),
    },
    'paymentRecords',
  ),
  ...routesOf('settlementOrderQueryEnable', {
    settleOrder: () => screens().then((all) => all.SettleOrder),
  }),
  ...routesOf(
    [
      'settlementOrderQueryEnable',
      'financialEntityRechargeMoneyEnable',
      'financeAccountFlowReadEnable',
      'recordAccountFlowReadEnable',
      'FlowSummaryReadEnable',
    ],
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
