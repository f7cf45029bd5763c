// The central catalogue: goods as stores sell them, with their sale price.
import type { Decimal } from '@/core/numbers';
import { api, type Query } from '@/core/server/http';
import { serverCorePath } from '@/core/server/paths';

export { getProductCollectionList } from './membersApi';
export interface CatalogueVariant {
  product_id: string;
  product_variant_id: string;
  product_title: string;
  product_variant_title?: string;
  product_image?: { src?: string };
  price?: Decimal;
  /** "KIT" for one. */
  mode?: string;
}
interface VariantQuery {
  offset: number;
  limit: number;
  query_name?: string;
  product_type_id_list?: readonly string[];
  /** Without kits. */
  mode?: 'NORMAL';
}
export const getProductVariantList = api.get<VariantQuery, CatalogueVariant[]>(
  `${serverCorePath}/products/list_with_product.json`,
);
/** What one store sells, also what it alone has. */
export const getLocationProductV2List = api.post<VariantQuery & { location_id: string }, CatalogueVariant[]>(
  `${serverCorePath}/v2/location_products/list.json`,
  { reads: true },
);
/** @public */
export const getProductV2List = api.post<Query, Query[]>(`${serverCorePath}/products/browser_resources/v2.json`);
/** @public */
export const getCategorylistSort = api.get<Query, Query[]>(`${serverCorePath}/product_types/list_sort.json`);
/** New codes for a new product; what is not given stays as the form has it. */
export const readArchivesSettingV2 = api.get<
  { generate_barcode_is: boolean; generate_sku_is: boolean; location_id?: string },
  { sku?: string; barcode?: string }
>(`${serverCorePath}/profile_resources/archives_setting/v2/apply.json`);
