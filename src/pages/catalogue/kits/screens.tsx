import type { ProductKitGroupDetail } from '../kitGroups';
import { soon } from '@/components/soon';

export { KitGroup } from './groups';
export { KitGroupSort } from './order';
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
