export { ChooseRefundProduct } from './ChooseRefundProduct';
export { ConfirmRefundProduct } from './ConfirmRefundProduct';
export { StorementOrderDetail } from './DepositDetail';
export { AbnormalOrder } from './ExceptionList';
