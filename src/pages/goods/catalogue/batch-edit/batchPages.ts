// Products and kits are changed on the same three pages: what differs between them.
import type { ProductRow } from '@/components/products/api';
import type { TextKey } from '@/core/texts';
import { type ProductKind, productKinds } from '../productKinds';
import type { BatchValues } from './batchFields';

export interface BatchPages {
  type: 'products' | 'kits';
  kind: ProductKind;
  /** The second page, the third one, and the list to which they lead back. */
  productsRoute: 'productBatchSelectProducts' | 'kitBatchSelectProducts';
  valuesRoute: 'productBatchOperationDetail' | 'kitBatchOperationDetail';
  listRoute: 'productManage' | 'kitManage';
  productsTitle: TextKey;
  countText: 'amount_of_products' | 'amount_of_kits';
  crashTitle: string;
}
export const productPages: BatchPages = {
  type: 'products',
  kind: productKinds.products,
  productsRoute: 'productBatchSelectProducts',
  valuesRoute: 'productBatchOperationDetail',
  listRoute: 'productManage',
  productsTitle: 'choose_product',
  countText: 'amount_of_products',
  crashTitle: '商品批量修改保存异常',
};
export const kitPages: BatchPages = {
  type: 'kits',
  kind: productKinds.kits,
  productsRoute: 'kitBatchSelectProducts',
  valuesRoute: 'kitBatchOperationDetail',
  listRoute: 'kitManage',
  productsTitle: 'choose_kit',
  countText: 'amount_of_kits',
  crashTitle: '套餐批量修改保存异常',
};

interface Operation {
  label: string;
  value: string;
}
/** What each page gives the next one. */
export interface BatchParams {
  operationList?: readonly Operation[];
  productList?: readonly ProductRow[];
  /** Gives the choice back to the page before, whenever it changes. */
  onBack?: (list: readonly ProductRow[]) => void;
  /** Holds the written values while the user goes back to choose other products or fields. */
  keptValues?: { values: BatchValues };
}
