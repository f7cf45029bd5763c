// A product or a kit in its own form: an `EditableProduct` with all its fields, and what only the form's rows need.
import type { SaleChannelRecord } from '@/components/products/api';
import { initials } from '@/core/texts/initials';
import type { Picture } from '@/machines/forms/description';
import type { EbProperty, ElProperty } from '../api';
import type { PropertyConnection } from '../chosenProperties';
import type { CustomField } from '../customFields';
import { newProduct, productBody } from '../editableProduct';
import type { CatalogKitGroup } from '../kitGroups';
import type { PlatformData } from '../platforms';
import type { CatalogProduct, EditableProduct, ProductUnitSet } from '../product';

/** What is sent to the delivery platforms: Ele.me (el), Ele.me Retail (eb) and Douyin (tiktok). */
interface ForPlatforms {
  product_oms_el?: PlatformData | null;
  product_oms_eb?: PlatformData | null;
  product_oms_tiktok?: (PlatformData & Readonly<Record<string, unknown>>) | null;
  product_oms_tiktok_self_check?: {
    category_id?: string;
    category_name?: string;
    sold_start_time?: string;
    sold_end_time?: string;
  } | null;
}
/** What the platforms want to know of a product in its category. Absent: it wasn't read. */
export interface PlatformRequirements {
  el?: readonly ElProperty[];
  eb?: readonly EbProperty[];
  /** Whether the category has attributes. */
  tiktok?: boolean;
}
/** What is read each time the form opens. Nobody edits it, and it is never sent. */
export interface ProductContext {
  /** The store whose products are edited; absent: the chain's are. */
  storeId?: string;
  /** Of categories, collections, methods and add-ons. */
  namesById: Readonly<Record<string, string>>;
  channels: readonly SaleChannelRecord[];
  /** Absent: they couldn't be read, and the product's values in them stay as they are. */
  customFields?: readonly CustomField[];
  /** The product's stored values in these fields. Each has an id, which a save must keep. */
  storedCustomFields?: readonly CustomField[];
  requirements: PlatformRequirements;
  /** The product of which this new one is a copy. */
  copyOf?: string;
  /** The chain has issued it to the store, which may only say where it is made. */
  isIssued?: boolean;
}
export interface WrittenProduct extends EditableProduct, ForPlatforms {
  mode: 'NORMAL' | 'KIT';
  /** The store that has made it; absent: the chain has. */
  location_id?: string;
  product_image_list: readonly Picture[];
  shorthand_character?: string;
  product_desc?: string;
  product_type_id?: string;
  vendor_name?: string;
  collection_id_list?: readonly string[];
  product_tag_list?: readonly string[];
  sale_channel_id_list?: readonly string[];
  product_psi?: ProductUnitSet;
  product_corner_mark?:
    | (Readonly<Record<string, unknown>> & {
        corner_mark_id?: string;
        corner_mark_title?: string;
        start_time?: string;
        end_time?: string;
      })
    | null;
  kit_group_list?: readonly CatalogKitGroup[];
  inventory_cost_rule_type?: string;
  takeaway_pack_fee?: string;
  takeaway_pack_fee_qty?: string;
  delivery_pack_fee?: string;
  delivery_pack_fee_qty?: string;
  prepare_time?: string;
  prepare_time_type?: string;
  increase_sale_qty?: string;
  group_meal_enable?: boolean;
  pos_weight_enabled?: boolean;
  label_print_enabled?: boolean;
  kitchen_print_enable?: boolean;
  ignore_discount_enable?: boolean;
  product_only_kit_sale_is?: boolean;
  reserve_is?: boolean;
  plan_inventory_active_is?: boolean;
  modify_title_is?: boolean;
  modify_price_is?: boolean;
  market_price_is?: boolean;
  app_display_is?: boolean;
  scan_qr_order_display_is?: boolean;
  only_display_is?: boolean;
  /** Methods and add-ons. */
  product_property_connect_list?: readonly PropertyConnection[];
  /** By the ids of the custom fields. */
  customValues: Readonly<Record<string, string | boolean>>;
  /**
   * For a new product without numbers: the products that had its title before it was sent. If the answer gets lost, one
   * that isn't among them is the new one. The draft keeps it, since the app may be closed meanwhile.
   */
  existingWithSameTitle?: { title: string; ids: readonly string[] };
  context: ProductContext;
}
/** The names of these fields in drafts, which earlier releases have written, too. */
export const namesInDrafts = {
  singleVariant: 'only',
  customValues: 'own',
  existingWithSameTitle: 'older',
  context: 'learnt',
} as const;

/**
 * Identifies the product in the file names of its drafts on other pages. Without an id and numbers, the title does so:
 * as much of it as fits into a file name, without half characters.
 */
export const draftNameOf = ({ id, sku, barcode, title }: WrittenProduct): string | undefined =>
  [id, sku, barcode, /^.{0,8}/u.exec(title.trim())?.[0]].find(Boolean);
export const hasOptions = ({ product_option_list: options }: EditableProduct): boolean => options.length > 0;
/** Whether the product is sold in the channel of that name. */
export const isSoldOn = (
  { sale_channel_id_list: ids = [], context: { channels } }: WrittenProduct,
  name: string,
): boolean => channels.some((channel) => channel.name === name && ids.includes(channel.id));
export const withTitle = (product: WrittenProduct, title: string): WrittenProduct => ({
  ...product,
  title,
  shorthand_character: initials(title.replaceAll(/[^\p{L}\p{N}]/gu, '')) || product.shorthand_character,
});
/** Keeps the names of records that were chosen on another page. */
export const withNames = (product: WrittenProduct, rows: readonly { id: string; title: string }[]): WrittenProduct => ({
  ...product,
  context: {
    ...product.context,
    namesById: { ...product.context.namesById, ...Object.fromEntries(rows.map(({ id, title }) => [id, title])) },
  },
});

export const newWrittenProduct = (mode: WrittenProduct['mode'], location_id?: string): WrittenProduct => ({
  ...newProduct(),
  mode,
  location_id,
  status: 'ACTIVE',
  product_image_list: [],
  customValues: {},
  context: { namesById: {}, channels: [], requirements: {} },
});
/** The body of a save. What couldn't be read isn't sent: the server keeps it. */
export function writtenProductBody({
  context: { customFields, storedCustomFields = [] },
  customValues,
  product_image_list: pictures,
  ...product
}: WrittenProduct): CatalogProduct {
  const { existingWithSameTitle: _, ...content } = product;
  const images = pictures.map(({ id, src, uri }) => (uri ? { id } : { id, src }));
  const storedFieldOf = (id?: string) => storedCustomFields.find(({ metafield_id }) => metafield_id === id);
  return {
    ...productBody(content),
    title: product.title.trim(),
    product_image_list: images,
    product_image: images[0] ?? null, // the cover
    product_metafield_apply_list: customFields?.map((field) => ({
      ...field,
      ...storedFieldOf(field.metafield_id),
      value: customValues[field.metafield_id ?? ''] ?? '',
    })),
  };
}
