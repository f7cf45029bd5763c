import { soon } from '@/components/soon';

interface Changed {
  /** The list has changed elsewhere. */
  refresh?: boolean;
  /** What was deleted. */
  product?: { id: string };
  wish?: string;
}
interface Search {
  /** The camera opens at once. */
  autoScan?: boolean;
  /** A row starts a copy. */
  isCopy?: boolean;
  location_id?: string;
}
interface Sorting {
  filter: object;
  isSort?: boolean;
}
export const ProductManage = soon<Changed>();
export const ProductManageSearch = soon<Search>();
export const ProductSortPage = soon<Sorting>();
export const LocationProductManage = soon<Changed>();
export const AddInternalApplyProductSearch = soon<Search>();
export const KitManage = soon<Changed>();
export const KitSearch = soon<Search>();
export const KitSortPage = soon<Sorting>();
export const LocationKitManage = soon<Changed>();
export const LocationKitSearch = soon<Search>();
