import type { ProductRow } from '@/components/products/api';
import { soon } from '@/components/soon';

interface Operation {
  label: string;
  value: string;
}
interface Choosing {
  operationList: readonly Operation[];
  productList?: readonly ProductRow[];
  onBack?: (list: ProductRow[]) => void;
}
export const BatchOperation = soon();
export const BatchProductList = soon<Choosing>();
export const ProductBatchOperationDetail = soon<Choosing>();
export const KitBatchOperation = soon();
export const KitBatchProductList = soon<Choosing>();
export const KitBatchOperationDetail = soon<Choosing>();
