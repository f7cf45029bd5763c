// What other features use of orders: how goods and money of one go back.
export {
  type Amount,
  calculateForrefundOrrestock,
  readOrderRefundDetail,
  type Returning,
  type ReturnableOrder,
  type ReturnLine,
} from './api';
export { MemoField } from './MemoField';
export { GoodsBack } from './returning/GoodsBack';
export { payBack } from './returning/payBack';
export { canReturn } from './returning/returning';
