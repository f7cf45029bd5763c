import type { CatalogCategory } from '@/components/products/api';
import { soon } from '@/components/soon';

export const CategoryManage = soon();
export const CategorySort = soon<{ isSort?: boolean; onBack?: () => void }>();
export const CategoryParent = soon<{
  allValues: readonly CatalogCategory[];
  currentValue?: string;
  onChange: (row: CatalogCategory) => void;
}>();
export const AddAndEditCategory = soon<{
  type: 'ADD' | 'EDIT';
  id?: string;
  parentId?: string;
  parentName?: string;
  hasChildren?: boolean;
  /** The first level, for a second-level category whose parent is still to be chosen. */
  parentList?: readonly CatalogCategory[];
  /** Told the parent of what was saved; "" for the first level. */
  onBack?: (parentId: string) => void;
}>();
