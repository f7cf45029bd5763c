import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const arrivalRoutes = routesOf('arrivalRateReadEnable', {
  veskoArrivalRateAnalysis: () => screens().then((all) => all.ArrivalAnalysis),
  veskoArrivalRateAnalysisListPage: () => screens().then((all) => all.AllArrivals),
});
export type ArrivalRoutes = typeof arrivalRoutes;

declare module '@/core/routes' {
  interface Routes extends ArrivalRoutes {}
}
