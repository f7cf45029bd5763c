import type { TextKey } from '../texts';

/** Where an item comes from, by its `mode`. */
export const SOURCE_TYPE_MAP: Readonly<Record<string, TextKey>> = {
  NORMAL: 'standard_products',
  SHOP: 'mall_products',
  MATERIAL: 'material_classification',
  THIRD: 'third_classification',
};
export enum EProductSortType {
  MOVE_TOP,
  MOVE_BOTTOM,
  MOVE_UP,
  MOVE_DOWN,
}
/** What the operation log says of a move. */
export const ProductSortTypeChinese = (move: EProductSortType): TextKey =>
  move === EProductSortType.MOVE_TOP ? '置顶' : '置底';
/** @public */
export const EProductType = { ALL: 'ALL', DRAFT: 'DRAFT', ACTIVE: 'ACTIVE', ARCHIVED: 'ARCHIVED' } as const;
/** @public */
export const ETimeType = { HOUR: 'HOUR', MINUTE: 'MINUTE' } as const;
/** @public */
export const EUnitType = {
  EMPTY: 'EMPTY',
  INDIVIDUAL_UNIT: 'INDIVIDUAL_UNIT',
  MULTI_UNIT: 'MULTI_UNIT',
  AUXILIARY_UNIT: 'AUXILIARY_UNIT',
} as const;
/** How a member level's price follows from the product's: the first that any variant names. */
export function getFristadjustPriceType(
  products: readonly { variant_list?: readonly object[] }[],
  priceList: string,
): string {
  for (const variant of products.flatMap(({ variant_list = [] }) => variant_list)) {
    const prices = (variant as Readonly<Record<string, unknown>>)[priceList];
    const named = Array.isArray(prices)
      ? (prices as { adjust_price_type?: string }[]).find((price) => price.adjust_price_type)
      : undefined;
    if (named?.adjust_price_type) return named.adjust_price_type;
  }
  return 'APPOINT_PRICE';
}
