import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const deliveryRoutes = {
  deliveryAnalysis: () => screens().then((all) => all.DeliveryAnalysis),
  deliveryAnalysisDetail: () => screens().then((all) => all.DeliveryAnalysisDetail),
  dealerDistributionAnalysis: () => screens().then((all) => all.DealerDistributionAnalysis),
} as const;
export type DeliveryRoutes = typeof deliveryRoutes;
export const deliveryRights: Partial<Record<keyof DeliveryRoutes, PermissionFlag>> = {
  deliveryAnalysis: 'distributionReadEnable',
  deliveryAnalysisDetail: 'distributionReadEnable',
};
