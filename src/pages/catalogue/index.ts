// What other features use of the catalogue.
export type { AdjustPriceKind, CardPriceEntry, LevelPriceEntry } from './product';
export { queryUnit } from './api';
