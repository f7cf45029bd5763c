export { type Change, changeOf } from './change';
export { Money } from './Money';
export * from './numberHandler';
export { ShowPrice } from './ShowPrice';
