// What went through the merchant's accounts, and the splits between headquarters and stores that wait to be paid.
const screens = () => import('./screens');
export const flowRoutes = {
  fundAccountFlow: () => screens().then((all) => all.FundAccountFlow),
  recordAccountFlow: () => screens().then((all) => all.RecordAccountFlow),
  flowSummary: () => screens().then((all) => all.FlowSummary),
  distributionAudit: () => screens().then((all) => all.DistributionAudit),
  distributionAuditDetail: () => screens().then((all) => all.DistributionAuditDetail),
} as const;
export type FlowRoutes = typeof flowRoutes;
export const flowRights = {
  fundAccountFlow: 'financeAccountFlowReadEnable',
  recordAccountFlow: 'recordAccountFlowReadEnable',
  flowSummary: 'FlowSummaryReadEnable',
  distributionAudit: 'distributionAuditReadEnable',
  distributionAuditDetail: 'distributionAuditReadEnable',
} as const;
