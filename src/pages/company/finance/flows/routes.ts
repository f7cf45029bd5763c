// What went through the merchant's accounts, and the splits between headquarters and stores that wait to be paid.
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const flowRoutes = {
  ...routesOf('financeAccountFlowReadEnable', {
    fundAccountFlow: () => screens().then((all) => all.FundAccountFlow),
  }),
  ...routesOf('recordAccountFlowReadEnable', {
    recordAccountFlow: () => screens().then((all) => all.RecordAccountFlow),
  }),
  ...routesOf('FlowSummaryReadEnable', {
    flowSummary: () => screens().then((all) => all.FlowSummary),
  }),
  ...routesOf('distributionAuditReadEnable', {
    distributionAudit: () => screens().then((all) => all.DistributionAudit),
    distributionAuditDetail: () => screens().then((all) => all.DistributionAuditDetail),
  }),
};
export type FlowRoutes = typeof flowRoutes;

declare module '@/core/routes' {
  interface Routes extends FlowRoutes {}
}
