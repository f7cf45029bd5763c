// What other features use of the stores' channels.
export { type ChannelQuery, getMiniProgramProductList, getPosProductList, type StoreChannelProduct } from './api';
