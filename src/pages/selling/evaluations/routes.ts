// What customers say of their orders.
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const evaluationRoutes = routesOf('orderEvaluationReadEnable', {
  orderEvaluate: () => screens().then((all) => all.OrderEvaluate),
  orderEvaluateDetail: () => screens().then((all) => all.OrderEvaluateDetail),
});
export type EvaluationRoutes = typeof evaluationRoutes;

declare module '@/core/routes' {
  interface Routes extends EvaluationRoutes {}
}
