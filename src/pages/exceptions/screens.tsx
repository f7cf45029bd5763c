import { soon } from '@/components/soon';

export const AbnormalOrder = soon();
export const StorementOrderDetail = soon();
export const ChooseRefundProduct = soon();
export const ConfirmRefundProduct = soon();
