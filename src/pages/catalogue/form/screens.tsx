import { soon } from '@/components/soon';

interface Product {
  productId?: string;
  /** A new one starts as a copy of this one. */
  copyId?: string;
  adjust_price_type?: string;
}
/** A store's own. */
interface StoreProduct extends Product {
  location_id?: string;
}
export const CreateProduct = soon<Product>();
export const LocationCreateProduct = soon<StoreProduct>();
export const CreateKit = soon<Product>();
export const CreateLocationKit = soon<StoreProduct>();
