// What other features may use: how the archives make their prices.
export { getSettings, type PriceSetting } from './api';
export { calculateRoundedPrice } from './rounding';
