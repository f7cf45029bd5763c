import type { CatalogKitGroupDetail } from '../kitGroups';

/** The variant, where its name says more than the product's. */
export const variantName = ({
  detail_product_title: title,
  detail_product_variant_title: variant,
}: CatalogKitGroupDetail): string => (variant && variant !== title ? variant : '');
export const nameOf = (row: CatalogKitGroupDetail): string =>
  [row.detail_product_title, variantName(row)].filter(Boolean).join(' ');
