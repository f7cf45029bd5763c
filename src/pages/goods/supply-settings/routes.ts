import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const supplySettingsRoutes = {
  ...routesOf('settingsReadEnable', {
    supplySettings: () => screens().then((all) => all.SupplySettings),
    distributionSettings: () => screens().then((all) => all.DistributionSettings),
    basicFile: () => screens().then((all) => all.BasicFile),
    inventorySettings: () => screens().then((all) => all.InventorySettings),
    procurementSettings: () => screens().then((all) => all.ProcurementSettings),
    financialSettings: () => screens().then((all) => all.FinancialSettings),
    productionSettings: () => screens().then((all) => all.ProductionSettings),
  }),
  ...routesOf('opener', {
    filterBasicFileBranch: () => screens().then((all) => all.FilterLocation),
    filterBranch: () => screens().then((all) => all.FilterLocation),
  }),
};
export type SupplySettingsRoutes = typeof supplySettingsRoutes;

declare module '@/core/routes' {
  interface Routes extends SupplySettingsRoutes {}
}
