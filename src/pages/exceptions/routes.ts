// Orders that went wrong: on a platform, on their way, at the payment, at a deposit.
const screens = () => import('./screens');
export const exceptionRoutes = {
  abnormalOrder: () => screens().then((all) => all.AbnormalOrder),
  storementOrderDetail: () => screens().then((all) => all.StorementOrderDetail),
  abnormalChooseRefundProduct: () => screens().then((all) => all.ChooseRefundProduct),
  abnormalConfirmRefundProduct: () => screens().then((all) => all.ConfirmRefundProduct),
} as const;
export type ExceptionRoutes = typeof exceptionRoutes;
