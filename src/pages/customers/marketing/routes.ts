// Coupon templates, group buying and group solitaire.
import { routesOf } from '@/core/routes';

const coupons = () => import('./coupons/screens');
const coupon = () => import('./coupons/couponForm');
const goods = () => import('./coupons/pickers');
const groupBuying = () => import('./group-buying/screens');
const solitaire = () => import('./group-solitaire/screens');
export const marketingRoutes = {
  ...routesOf('discountTicketReadEnable', {
    discountMain: () => coupons().then((all) => all.DiscountTicket),
    discountClashDetail: () => coupons().then((all) => all.ClashDetail),
    discountTicketDetail: () => coupon().then((all) => all.DiscountTicketDetail),
  }),
  ...routesOf('discountTicketDataEnable', {
    discountAnalyze: () => coupons().then((all) => all.DiscountAnalyze),
  }),
  ...routesOf('groupBuyingReadEnable', {
    groupBuying: () => groupBuying().then((all) => all.GroupBuying),
    addGroupBuying: () => groupBuying().then((all) => all.AddGroupBuying),
  }),
  ...routesOf(
    'groupBuyingDataEnable',
    {
      groupBuyingData: () => groupBuying().then((all) => all.GroupBuyingData),
    },
    'groupBuying',
  ),
  ...routesOf('groupRelayReadEnable', {
    groupReply: () => solitaire().then((all) => all.GroupReply),
    addGroupReply: () => solitaire().then((all) => all.AddGroupReply),
  }),
  ...routesOf(
    'groupRelayDataEnable',
    {
      groupReplyData: () => solitaire().then((all) => all.GroupReplyData),
    },
    'groupReply',
  ),
  ...routesOf('opener', {
    selectDiscountTicket: () => coupons().then((all) => all.DiscountTicketSelect),
    selectProductType: () => goods().then((all) => all.ProductTypeSelect),
    selectProduct: () => goods().then((all) => all.ProductSelectV2),
    selectProductV2: () => goods().then((all) => all.ProductSelectV2),
    shareGroupInfo: () => groupBuying().then((all) => all.ShareGroupInfo),
    selectSyncTags: () => solitaire().then((all) => all.SelectSyncTags),
    setProductSpecificate: () => solitaire().then((all) => all.SetProductSpecificate),
    shareGroupReplyInfo: () => solitaire().then((all) => all.ShareGroupReplyInfo),
  }),
};
export type MarketingRoutes = typeof marketingRoutes;

declare module '@/core/routes' {
  interface Routes extends MarketingRoutes {}
}
