import type { PermissionFlag } from '@/core/rights/permission';

const choices = () => import('./choices');
export const onboardingRoutes = {
  merchantMaterial: () => import('./list').then((all) => all.MerchantMaterial),
  addMerchantMaterial: () => import('./form').then((all) => all.AddMerchantMaterial),
  industryCategorySelect: () => choices().then((all) => all.IndustryCategorySelectItem),
  salesmanSelect: () => choices().then((all) => all.SalesmanSelect),
  otherImagesSelect: () => choices().then((all) => all.OtherImagesItemSelect),
  bankSelect: () => choices().then((all) => all.BankSelect),
  bankBranchSelect: () => choices().then((all) => all.BankBranchSelect),
} as const;
export type OnboardingRoutes = typeof onboardingRoutes;
const reads: PermissionFlag = 'merchantMaterialReadEnable';
export const onboardingRights = {
  merchantMaterial: reads,
  addMerchantMaterial: reads,
  industryCategorySelect: reads,
  salesmanSelect: reads,
  otherImagesSelect: reads,
  bankSelect: reads,
  bankBranchSelect: reads,
} as const;
