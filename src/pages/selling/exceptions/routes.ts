// Orders that went wrong: on a platform, on their way, at the payment, at a deposit.
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const exceptionRoutes = routesOf('abnormalOrderReadEnable', {
  abnormalOrder: () => screens().then((all) => all.AbnormalOrder),
  storementOrderDetail: () => screens().then((all) => all.StorementOrderDetail),
  abnormalChooseRefundProduct: () => screens().then((all) => all.ChooseRefundProduct),
  abnormalConfirmRefundProduct: () => screens().then((all) => all.ConfirmRefundProduct),
});
export type ExceptionRoutes = typeof exceptionRoutes;

declare module '@/core/routes' {
  interface Routes extends ExceptionRoutes {}
}
