export { ChannelChoose, MerchantChoose } from './choices';
export { PaymentFlow } from './PaymentFlow';
export { PaymentFlowDetail } from './PaymentFlowDetail';
