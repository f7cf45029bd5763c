import { soon } from '@/components/soon';
import type { Named } from './coupon';

interface Choosing<T> {
  isReadOnly?: boolean;
  onComplete: (chosen: T[]) => void;
}
type Products = Choosing<{ product_id: string }> & { selectedProductList?: readonly { product_id: string }[] };
type Search = Omit<Products, 'onComplete'> & { onBack: (chosen: { product_id: string }[]) => void; autoScan?: boolean };
export const ProductSelect = soon<Products>();
export const ProductSearch = soon<Search>();
export const ProductSelectV2 = soon<Products>();
export const ProductSearchV2 = soon<Search>();
export const ProductTypeSelect = soon<Choosing<Named> & { selectedList?: readonly Named[] }>();
/** Regions and stores in their tree. */
export const StoreManage = soon<Choosing<Named> & { selectedList?: readonly Named[] }>();
