// The central catalogue: goods as stores sell them, with their sale price.
import { api, type Query } from '@/core/server/http';
import type { Decimal } from '@/core/numbers';
import { serverCorePath } from '@/core/server/paths';

export { getProductCollectionList } from './membersApi';
export interface CatalogueVariant {
  product_id: string;
  product_variant_id: string;
  product_title: string;
  product_variant_title?: string;
  product_image?: { src?: string };
  price?: Decimal;
}
export const getProductVariantList = api.get<
  { offset: number; limit: number; query_name?: string; product_type_id_list?: readonly string[] },
  CatalogueVariant[]
>(`${serverCorePath}/products/list_with_product.json`);
export const getProductV2List = api.post<Query, Query[]>(`${serverCorePath}/products/browser_resources/v2.json`);
export const getLocationProductV2List = api.post<Query, Query[]>(`${serverCorePath}/v2/location_products/list.json`);
export const getCategorylistSort = api.get<Query, Query[]>(`${serverCorePath}/product_types/list_sort.json`);
/** New codes for a new product; what is not given stays as the form has it. */
export const readArchivesSettingV2 = api.get<
  { generate_barcode_is: boolean; generate_sku_is: boolean; location_id?: string },
  { sku?: string; barcode?: string }
>(`${serverCorePath}/profile_resources/archives_setting/v2/apply.json`);
