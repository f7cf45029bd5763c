import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const arrivalRoutes = {
  veskoArrivalRateAnalysis: () => screens().then((all) => all.ArrivalAnalysis),
  veskoArrivalRateAnalysisListPage: () => screens().then((all) => all.AllArrivals),
} as const;
export type ArrivalRoutes = typeof arrivalRoutes;
export const arrivalRights: Partial<Record<keyof ArrivalRoutes, PermissionFlag>> = {
  veskoArrivalRateAnalysis: 'arrivalRateReadEnable',
  veskoArrivalRateAnalysisListPage: 'arrivalRateReadEnable',
};
