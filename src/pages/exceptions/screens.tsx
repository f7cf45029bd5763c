import { soon } from '@/components/soon';

export { ChooseRefundProduct } from './ChooseRefundProduct';
export { ConfirmRefundProduct } from './ConfirmRefundProduct';
export const AbnormalOrder = soon();
export const StorementOrderDetail = soon();
