import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const deliveryRoutes = routesOf('distributionReadEnable', {
  deliveryAnalysis: () => screens().then((all) => all.DeliveryAnalysis),
  deliveryAnalysisDetail: () => screens().then((all) => all.DeliveryAnalysisDetail),
  dealerDistributionAnalysis: () => screens().then((all) => all.DealerDistributionAnalysis),
});
export type DeliveryRoutes = typeof deliveryRoutes;

declare module '@/core/routes' {
  interface Routes extends DeliveryRoutes {}
}
