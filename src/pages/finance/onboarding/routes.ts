import type { PermissionFlag } from '@/core/rights/permission';

const form = () => import('./form');
interface OnePicker {
  selectedValue?: string;
  isReadonly?: boolean;
  onConfirm?: (name: string) => void;
}
const stub =
  <P>() =>
  () =>
    Promise.resolve((_: P) => null);
export const onboardingRoutes = {
  addMerchantMaterial: () => form().then((all) => all.AddMerchantMaterial),
  bankSelect: stub<OnePicker>(),
  industryCategorySelect: stub<OnePicker>(),
  bankBranchSelect: stub<OnePicker & { queryParams: { bank_code: string; province: string; city: string } }>(),
  salesmanSelect: stub<{ selectedId?: string; onConfirm?: (one?: { id: string; name: string }) => void }>(),
  otherImagesSelect: stub<{
    options: readonly import('./material').Proof[];
    selectedOptions: readonly import('./material').Proof[];
    onConfirm?: (one: import('./material').Proof) => void;
  }>(),
} as const;
export type OnboardingRoutes = typeof onboardingRoutes;
const reads: PermissionFlag = 'merchantMaterialReadEnable';
export const onboardingRights = { addMerchantMaterial: reads } as const;
