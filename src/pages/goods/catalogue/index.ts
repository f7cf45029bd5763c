// What other features use of the catalogue.
export type { AdjustPriceKind, CardPriceEntry, LevelPriceEntry, PriceEntry } from './product';
export {
  entryName,
  editablePrices as openPrices,
  priceKind,
  priceKinds,
  type PriceList,
  withPrice,
  withPriceKind,
} from './prices';
export { checkPrice, checkRightPrice, isCardInUse, storePriceBody, type VariantStorePrices } from './storePrices';
export { findByOwnerId, getMetafieldsList } from './api';
export { type CustomField, customFieldsOf } from './customFields';
