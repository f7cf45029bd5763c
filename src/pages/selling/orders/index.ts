// What other features use of orders: their lists, and how goods and money of one go back.
export {
  type JsonAmount,
  calculateForrefundOrrestock,
  getOrderList,
  getVeskoDeliveryOrderShow,
  readOrderRefundDetail,
  type Returning,
  type ReturnableOrder,
  type ReturnableLine,
} from './api';
export { MemoField } from './MemoField';
export { GoodsBack } from './returning/GoodsBack';
export { payBack } from './returning/payBack';
export { canBeReturned as canReturn, isWhole, payersOf } from './returning/returning';
export { getOrderAfterSaleList } from './refunds/afterSaleApi';
export { useDraftText } from './useDraftText';
export { needsRider } from './actions';
export { functionNames, wayOf } from './codes';
