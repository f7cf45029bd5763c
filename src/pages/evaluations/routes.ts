// What customers say of their orders.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const evaluationRoutes = {
  orderEvaluate: () => screens().then((all) => all.OrderEvaluate),
  orderEvaluateDetail: () => screens().then((all) => all.OrderEvaluateDetail),
} as const;
export type EvaluationRoutes = typeof evaluationRoutes;
export const evaluationRights: Readonly<Record<keyof EvaluationRoutes, PermissionFlag>> = {
  orderEvaluate: 'orderEvaluationReadEnable',
  orderEvaluateDetail: 'orderEvaluationReadEnable',
};
