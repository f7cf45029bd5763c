export { Money } from './Money';
export * from './numberHandler';
export { ShowPrice } from './ShowPrice';
