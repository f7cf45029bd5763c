// What a line of a stock document may hold at most.
import { type Decimal, num } from '../numbers';

/** Quantities, in the line's unit and in base units. */
export const MAX_DATA_LIMIT: Decimal = '999999999999.99999999';
export const MAX_PRICE_LIMIT: Decimal = '99999999.99999999';
export const MAX_MONEY_LIMIT: Decimal = '999999999999.99';
export const MAX_RATE_LIMIT = MAX_PRICE_LIMIT;
/** Product losses, and the top of the steppers. */
export const chainMaxNumber = num('999999.99');
/** Stands for figures that the user has no right to see. */
export const HIDDEN_TEXT = '***';
