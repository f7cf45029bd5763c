// What differs between the pages of products and kits, the chain's and those that a store keeps for itself.
import type { ProductScope } from '@/components/products/find';
import type { Choice } from '@/components/types';
import { hasOpteratePermission } from '@/core/rights/permission';
import { ICode, ICodeKey } from '@/core/rights/permissionCodes';
import { isOfOneStore, type Right, type User } from '@/core/rights/user';
import { store } from '@/core/store';
import { t, type TextKey, untranslated } from '@/core/texts';
import { type PlaceFilter, placeOf } from '@/machines/lists/placeFilter';

export interface ProductKind {
  mode: 'NORMAL' | 'KIT';
  /** Each store has its own: every call names the store. */
  belongsToStore: boolean;
  noun: TextKey;
  /** The title of the list, also in the merchant's log. */
  title: TextKey;
  searchTitle: TextKey;
  createTitle: TextKey;
  editTitle: TextKey;
  detailsTitle: TextKey;
  sorting: { title: TextKey; route: 'productSortPage' | 'kitSortPage'; crashTitle: TextKey };
  listRoute: 'productManage' | 'locationProductManage' | 'kitManage' | 'locationKitManage';
  formRoute: 'createProduct' | 'locationCreateProduct' | 'createKit' | 'createLocationKit';
  batchRoute?: 'productBatchOperationPage' | 'kitBatchOperationPage';
  /** The right to change them. For products, it is the same as the right to see them. */
  editRight: Right;
  /** Their permissions, among them the one to see costs. */
  permission: keyof typeof ICodeKey;
  /** What crash reports and the app's log call it. */
  reportName: string;
  /** For the merchant's log: the record that was moved. */
  describeMoved(name: string): string;
}
const commonOfProducts = {
  mode: 'NORMAL',
  noun: 'product',
  searchTitle: 'product_search',
  createTitle: 'new_product',
  editTitle: 'edit_goods',
  detailsTitle: 'product_detail_descript',
  sorting: { title: 'product_sort', route: 'productSortPage', crashTitle: 'product_sort_expection' },
  describeMoved: (name) => `${t('edit_product_manage')}[${name}]${t('product')}`,
} as const satisfies Partial<ProductKind>;
const commonOfKits = {
  mode: 'KIT',
  noun: 'kit',
  searchTitle: 'kit_search',
  createTitle: 'new_kit',
  editTitle: 'edit_kit',
  detailsTitle: 'kit_details',
  sorting: { title: 'kit_sort', route: 'kitSortPage', crashTitle: untranslated('套餐排序异常') },
  describeMoved: (name) => t('edit_kit_name', { name }) + t('kit'),
} as const satisfies Partial<ProductKind>;
export const productKinds = {
  products: {
    ...commonOfProducts,
    belongsToStore: false,
    title: 'product_manage',
    listRoute: 'productManage',
    formRoute: 'createProduct',
    batchRoute: 'productBatchOperationPage',
    editRight: 'productReadEnable',
    permission: 'PERMISSION_PRODUCT',
    reportName: '商品',
  },
  storeProducts: {
    ...commonOfProducts,
    belongsToStore: true,
    title: 'store_standard_goods',
    listRoute: 'locationProductManage',
    formRoute: 'locationCreateProduct',
    editRight: 'locationProductReadEnable',
    permission: 'PERMISSION_PRODUCT_LOCATION',
    reportName: '门店商品',
  },
  kits: {
    ...commonOfKits,
    belongsToStore: false,
    title: 'kit_management',
    listRoute: 'kitManage',
    formRoute: 'createKit',
    batchRoute: 'kitBatchOperationPage',
    editRight: 'productKitEditEnable',
    permission: 'PERMISSION_PRODUCT_KIT',
    reportName: '套餐',
  },
  storeKits: {
    ...commonOfKits,
    belongsToStore: true,
    title: 'location_package_goods',
    listRoute: 'locationKitManage',
    formRoute: 'createLocationKit',
    editRight: 'locationKitProductEditEnable',
    permission: 'PERMISSION_PRODUCT_KIT_LOCATION',
    reportName: '门店套餐',
  },
} as const satisfies Record<string, ProductKind>;

export const mayEdit = ({ editRight }: ProductKind, { rights }: User): boolean => rights[editRight] === true;
export const seesCost = ({ permission }: ProductKind): boolean =>
  hasOpteratePermission(ICodeKey[permission], ICode.QUERY_COST);
/** Whose own products are shown. The headquarters of a chain and regions begin with their first store. */
export function storeOf(filter: PlaceFilter, user: User): Choice | undefined {
  if (filter.location || isOfOneStore(user)) return placeOf(filter, user);
  const { location_id: id, location_name: name = '' } = store.getState().user;
  return id ? { id, name } : undefined;
}
/** The store in a page's address. Staff of a store always see their own, since the address may be an old one. */
export const namedStore = (storeId: string | undefined, { workplace, locationId }: User): string | undefined =>
  storeId && workplace === 'COMMON' ? locationId : storeId;
export const productScope = ({ mode, belongsToStore }: ProductKind, storeId?: string): ProductScope => ({
  mode,
  location_id: belongsToStore ? storeId : undefined,
});
