// What other features use of the catalogue.
export type { AdjustPriceKind, CardPriceEntry, LevelPriceEntry, PriceEntry } from './product';
export { entryName, openPrices, priceKind, priceKinds, type PriceList, withPrice, withPriceKind } from './prices';
export {
  checkPrice,
  checkRightPrice,
  isCardInUse,
  storePriceBody,
  type VariantStorePrices as StoreVariant,
} from './storePrices';
export { findByOwnerId, getMetafieldsList } from './api';
export { type CustomField as OwnField, customFieldsOf as ownFields } from './customFields';
