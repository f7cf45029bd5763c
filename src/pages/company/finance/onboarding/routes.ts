import { notInRegions } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const choices = () => import('./pickers');
export const onboardingRoutes = routesOf(notInRegions('merchantMaterialReadEnable'), {
  merchantMaterial: () => import('./OnboardingList').then((all) => all.MerchantMaterial),
  addMerchantMaterial: () => import('./onboardingForm').then((all) => all.AddMerchantMaterial),
  industryCategorySelect: () => choices().then((all) => all.IndustryCategorySelectItem),
  salesmanSelect: () => choices().then((all) => all.SalesmanSelect),
  otherImagesSelect: () => choices().then((all) => all.OtherImagesItemSelect),
  bankSelect: () => choices().then((all) => all.BankSelect),
  bankBranchSelect: () => choices().then((all) => all.BankBranchSelect),
});
export type OnboardingRoutes = typeof onboardingRoutes;

declare module '@/core/routes' {
  interface Routes extends OnboardingRoutes {}
}
