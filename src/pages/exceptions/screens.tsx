import { soon } from '@/components/soon';

export { StorementOrderDetail } from './DepositDetail';
export { AbnormalOrder } from './ExceptionList';
export const ChooseRefundProduct = soon();
export const ConfirmRefundProduct = soon();
