import type { ResultRouteParams } from './operations/result';

const screens = () => import('./screens');
/** Screens that all kinds share. */
export const documentRoutes = {
  result: () => screens().then((all) => all.Result),
  productionResult: () => screens().then((all) => all.ProductionResult),
} as const;
export type DocumentRoutes = typeof documentRoutes;
export type { ResultRouteParams };
