// What customers say of their orders.
const screens = () => import('./screens');
export const evaluationRoutes = {
  orderEvaluate: () => screens().then((all) => all.OrderEvaluate),
  orderEvaluateDetail: () => screens().then((all) => all.OrderEvaluateDetail),
} as const;
export type EvaluationRoutes = typeof evaluationRoutes;
