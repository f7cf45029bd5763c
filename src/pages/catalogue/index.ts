// What other features use of the catalogue.
export type { AdjustPriceKind, CardPriceEntry, LevelPriceEntry } from './product';
