import { productKinds } from '../productKinds';
import { productList, productSearch } from './ProductList';

const { products, storeProducts, kits, storeKits } = productKinds;
export const ProductManage = productList(products);
export const ProductManageSearch = productSearch(products);
export const LocationProductManage = productList(storeProducts);
export const AddInternalApplyProductSearch = productSearch(storeProducts);
export const KitManage = productList(kits);
export const KitSearch = productSearch(kits);
export const LocationKitManage = productList(storeKits);
export const LocationKitSearch = productSearch(storeKits);
