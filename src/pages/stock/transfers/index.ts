// What other features may use: goods that go from one place of the chain to another.
export { centreOf } from './shared';
export { atUnitPrice } from './chainPrices';
export { stores } from './StoreChoice';
