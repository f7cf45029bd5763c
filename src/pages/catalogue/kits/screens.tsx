import type { ProductKitGroup, ProductKitGroupDetail } from '../kitGroups';
import { soon } from '@/components/soon';

export const KitGroup = soon<{
  kitGroupList?: readonly ProductKitGroup[];
  /** A store's own kit has its own rights. */
  isLocationKit?: boolean;
  location_id?: string;
  onChange: (groups: ProductKitGroup[]) => void;
}>();
export const KitGroupSort = soon<{
  kitGroupList?: readonly ProductKitGroup[];
  onChange: (groups: ProductKitGroup[]) => void;
}>();
export const ProductSelect = soon<{
  currentProductList?: readonly ProductKitGroupDetail[];
  location_id?: string;
  forbidEnter?: boolean;
  onBack: (rows: ProductKitGroupDetail[]) => void;
}>();
export const ProductSearch = soon<{
  currentProductList?: readonly ProductKitGroupDetail[];
  location_id?: string;
  onChange: (rows: ProductKitGroupDetail[]) => void;
}>();
