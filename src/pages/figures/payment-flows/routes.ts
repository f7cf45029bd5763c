// Payments that went through the payment platform, with their refunds.
import { missingRight } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const paymentFlowRoutes = {
  ...routesOf(['requestpaymentReadEnable', 'requestplatformReadEnable'], {
    paymentFlow: () => screens().then((all) => all.PaymentFlow),
  }),
  ...routesOf(
    (visitor, { platform_mp_is: platform }) =>
      missingRight(visitor, [platform ? 'requestplatformReadEnable' : 'requestpaymentReadEnable']),
    {
      paymentFlowDetail: () => screens().then((all) => all.PaymentFlowDetail),
    },
    'paymentFlow',
  ),
  ...routesOf('opener', {
    payFilterMerchantChoose: () => screens().then((all) => all.MerchantChoose),
    payFilterChannelChoose: () => screens().then((all) => all.ChannelChoose),
  }),
};
export type PaymentFlowRoutes = typeof paymentFlowRoutes;

declare module '@/core/routes' {
  interface Routes extends PaymentFlowRoutes {}
}
