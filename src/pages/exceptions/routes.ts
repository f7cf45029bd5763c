// Orders that went wrong: on a platform, on their way, at the payment, at a deposit.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const exceptionRoutes = {
  abnormalOrder: () => screens().then((all) => all.AbnormalOrder),
  storementOrderDetail: () => screens().then((all) => all.StorementOrderDetail),
  abnormalChooseRefundProduct: () => screens().then((all) => all.ChooseRefundProduct),
  abnormalConfirmRefundProduct: () => screens().then((all) => all.ConfirmRefundProduct),
} as const;
export type ExceptionRoutes = typeof exceptionRoutes;
export const exceptionRights: Readonly<Record<keyof ExceptionRoutes, PermissionFlag>> = {
  abnormalOrder: 'abnormalOrderReadEnable',
  storementOrderDetail: 'abnormalOrderReadEnable',
  abnormalChooseRefundProduct: 'abnormalOrderReadEnable',
  abnormalConfirmRefundProduct: 'abnormalOrderReadEnable',
};
