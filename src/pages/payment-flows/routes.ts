import type { PermissionFlag } from '@/core/rights/permission';

// Payments that went through the payment platform, with their refunds.
const screens = () => import('./screens');
export const paymentFlowRoutes = {
  paymentFlow: () => screens().then((all) => all.PaymentFlow),
  paymentFlowDetail: () => screens().then((all) => all.PaymentFlowDetail),
  payFilterMerchantChoose: () => screens().then((all) => all.MerchantChoose),
  payFilterChannelChoose: () => screens().then((all) => all.ChannelChoose),
} as const;
export type PaymentFlowRoutes = typeof paymentFlowRoutes;
const either: readonly PermissionFlag[] = ['requestpaymentReadEnable', 'requestplatformReadEnable'];
export const paymentFlowRights = { paymentFlow: either, paymentFlowDetail: either } as const;
