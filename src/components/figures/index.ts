export * from './numberHandler';
export { ShowPrice } from './ShowPrice';
