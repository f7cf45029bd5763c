// Goods of the supply chain, as the product service tells them.
import { api, type Query, takes } from '@/core/http';
import type { Decimal } from '@/core/numbers';
import { serverChainPath, serverCorePath } from '@/core/paths';

export interface SubUnit {
  sub_unit: string;
  /** Base units in one of this unit. */
  sub_unit_rate: Decimal;
  sub_unit_purchase_price?: Decimal;
  sub_unit_purchase_barcode?: string;
}
export type ChainUnitType = 'TRANSFER_UNIT' | 'BASE_UNIT' | 'PURCHASE_UNIT' | 'INVENTORY_UNIT' | 'CONSUME_UNIT';
/** The units of one variant, and what else the supply chain knows of it. */
export interface ProductVariantPsi {
  product_variant_id?: string;
  title?: string;
  spec?: string;
  item_code?: string;
  item_type_id?: string;
  item_type_name?: string;
  shorthand_character?: string;
  kit_is?: boolean;
  base_unit: string;
  use_unit?: string;
  purchase_unit?: string;
  purchase_unit_rate?: Decimal;
  transfer_unit?: string;
  transfer_unit_rate?: Decimal;
  inventory_unit?: string;
  inventory_unit_rate?: Decimal;
  consume_unit?: string;
  consume_unit_rate?: Decimal;
  assist_unit?: string;
  assist_unit_rate?: Decimal;
  use_assist_unit_is?: boolean;
  all_unit_list?: SubUnit[];
}
export interface ChainVariant {
  id: string;
  product_id?: string;
  title?: string;
  product_title?: string;
  item_code?: string;
  sku?: string;
  barcode?: string;
  multi_bar_code?: string;
  product_variant_image?: { src?: string };
  product_variant_psi: ProductVariantPsi;
  chain_unit_type?: ChainUnitType;
  tax_rate?: Decimal;
  base_unit_price?: Decimal;
  use_unit_price?: Decimal;
  cost_price?: Decimal;
  chain_price?: Decimal;
  reference_cost_price?: Decimal;
  agreed_price?: Decimal;
  last_purchasing_price?: Decimal;
  in_inventory_snapshot?: Decimal;
  in_inventory_base_snapshot?: Decimal;
}
/** Stock on hand: one row a warehouse. */
export interface VariantAmount {
  product_variant_id: string;
  location_id: string;
  storehouse_num?: string | number;
  base_unit_amount?: Decimal;
  assist_unit_amount?: Decimal;
  base_unit_price?: Decimal;
}

export const getProductVariantsList = api.get<Query, ChainVariant[]>(`${serverChainPath}/products/variants.json`);
export const getVariantProductDetail = takes(
  api.get<{ id: string }, ChainVariant>(`${serverChainPath}/products/variants/{id}.json`),
  (id: string) => ({ id }),
);
export const getChainVariantPrice = api.get<
  Query,
  Pick<ChainVariant, 'id' | 'chain_price' | 'cost_price' | 'reference_cost_price'>[]
>(`${serverChainPath}/products/variants/price.json`);
export const getVariantAmount = api.get<
  {
    location_id_list: readonly string[];
    product_variant_id_list: readonly string[];
    storehouse_num_list?: readonly string[];
    active_storehouse?: boolean;
  },
  VariantAmount[]
>(`${serverCorePath}/inventory_levels/variant_amount.json`);

/** A goods category; the list is flat. */
export interface GoodsCategory {
  item_type_id: string;
  item_type_name: string;
  item_type_code?: string;
  parent_id?: string | null;
  item_type_position?: number;
  item_count?: number;
}
export const getChainGoodsCategoryList = api.get<{ filter_non_item_type_is?: boolean } | void, GoodsCategory[]>(
  `${serverCorePath}/item_types.json`,
);

/** A category of what stores sell; the server nests them. */
export interface ProductCategory {
  id: string;
  name: string;
  parent_id?: string | null;
  level?: number;
  position?: number;
  product_amount?: number;
  merchant_id?: string;
  shorthand_character?: string;
  first_character?: string;
  created_at?: string;
  updated_at?: string;
  child_product_type_list?: readonly ProductCategory[];
}
export const getChainProductTree = api.get<
  { show_no_category_is: false; belong_location_id?: string; query_all_location?: true; create_as_main?: true },
  ProductCategory[]
>(`${serverChainPath}/products/category_tree.json`);
/** All of them as a flat list. */
export const getChainProductCategoryList = api.get<void, ProductCategory[]>(
  `${serverChainPath}/products/categories.json`,
);
export interface ListedProduct {
  id: string;
  title: string;
}
export const getProductListWithMode = api.get<
  { limit: number; offset: number; query_name?: string; barcode?: string; product_type_id_list?: readonly string[] },
  ListedProduct[]
>(`${serverChainPath}/products/list_with_mode.json`);
/** Stock that is promised to transfers. */
export const getVariantOccupyAmount = api.get<
  { location_id_list: readonly string[]; product_variant_id_list: readonly string[]; active_storehouse: true },
  VariantAmount[]
>(`${serverCorePath}/inventory_levels/variant_occupy_amount.json`);

/** Where nothing uses it. */
export const deleteProductById = takes(
  api.delete<
    { id: string; location_id: string; type: string },
    { can_delete: boolean; check_info_map?: Record<string, string[]> }
  >(`${serverChainPath}/products/{id}.json`),
  (id: string, location_id: string, type: 'ARCHIVE') => ({ id, location_id, type }),
);

/** One of the goods in a kit. */
export interface KitMember {
  kit_item_id: string;
  sub_item_id: string;
  product_title: string;
  /** Base units of it in one base unit of the kit. */
  sub_item_base_unit_rate: Decimal;
  base_unit: string;
}
export const getProductByKitsId = takes(
  api.get<{ kit_item_id_list: readonly string[] }, KitMember[]>(`${serverChainPath}/products/kit_items.json`),
  (kit_item_id_list: readonly string[]) => ({ kit_item_id_list }),
);
