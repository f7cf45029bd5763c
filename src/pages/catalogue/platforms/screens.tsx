import { soon } from '@/components/soon';

export interface TiktokData {
  category_property?: Readonly<Record<string, unknown>>;
  variant_property?: Readonly<Record<string, unknown>>;
}
export const SettingTiktokCategoryAttributes = soon<{
  data?: TiktokData;
  onConfirm: (result: Required<TiktokData>) => void;
}>();
export interface UseRule {
  title: string;
  content: string;
}
export const AdduseRules = soon<{ data?: readonly UseRule[]; onConfirm: (list: UseRule[]) => void }>();
export interface PurchaseLimit extends Readonly<Record<string, unknown>> {
  enable_limit?: boolean;
  rule_list?: readonly { subject_type?: string; range_type?: string; limit_num?: string | number }[];
}
export const AddPurchaseRestrictionRule = soon<{
  data: PurchaseLimit;
  onConfirm: (record: PurchaseLimit) => void;
}>();
