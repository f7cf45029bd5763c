import { routesOf } from '@/core/routes';
import type { ResultRouteParams } from './operations/resultParams';

const screens = () => import('./screens');
/** Screens that all kinds share. */
export const documentRoutes = routesOf('everybody', {
  result: () => screens().then((all) => all.Result),
  productionResult: () => screens().then((all) => all.ProductionResult),
});
export type DocumentRoutes = typeof documentRoutes;
export type { ResultRouteParams };

declare module '@/core/routes' {
  interface Routes extends DocumentRoutes {}
}
