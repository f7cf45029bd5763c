export { ChannelChoose, MerchantChoose } from './pickers';
export { PaymentFlow } from './PaymentFlowList';
export { PaymentFlowDetail } from './PaymentFlowDetail';
