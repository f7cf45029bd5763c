const screens = () => import('./screens');
export const supplySettingsRoutes = {
  supplySettings: () => screens().then((all) => all.SupplySettings),
  distributionSettings: () => screens().then((all) => all.DistributionSettings),
  basicFile: () => screens().then((all) => all.BasicFile),
  inventorySettings: () => screens().then((all) => all.InventorySettings),
  procurementSettings: () => screens().then((all) => all.ProcurementSettings),
  financialSettings: () => screens().then((all) => all.FinancialSettings),
  productionSettings: () => screens().then((all) => all.ProductionSettings),
  filterBasicFileBranch: () => screens().then((all) => all.FilterLocation),
  filterBranch: () => screens().then((all) => all.FilterLocation),
} as const;
export type SupplySettingsRoutes = typeof supplySettingsRoutes;
