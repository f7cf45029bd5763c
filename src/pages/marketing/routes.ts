// Coupon templates, group buying and group solitaire.
import type { PermissionFlag } from '@/core/rights/permission';

const coupons = () => import('./coupons/screens');
const coupon = () => import('./coupons/form');
const goods = () => import('./coupons/choices');
const groupBuying = () => import('./group-buying/screens');
const solitaire = () => import('./group-solitaire/screens');
export const marketingRoutes = {
  discountMain: () => coupons().then((all) => all.DiscountTicket),
  discountAnalyze: () => coupons().then((all) => all.DiscountAnalyze),
  discountClashDetail: () => coupons().then((all) => all.ClashDetail),
  selectDiscountTicket: () => coupons().then((all) => all.DiscountTicketSelect),
  discountTicketDetail: () => coupon().then((all) => all.DiscountTicketDetail),
  selectProductType: () => goods().then((all) => all.ProductTypeSelect),
  selectProduct: () => goods().then((all) => all.ProductSelectV2),
  selectProductV2: () => goods().then((all) => all.ProductSelectV2),
  groupBuying: () => groupBuying().then((all) => all.GroupBuying),
  addGroupBuying: () => groupBuying().then((all) => all.AddGroupBuying),
  groupBuyingData: () => groupBuying().then((all) => all.GroupBuyingData),
  shareGroupInfo: () => groupBuying().then((all) => all.ShareGroupInfo),
  groupReply: () => solitaire().then((all) => all.GroupReply),
  addGroupReply: () => solitaire().then((all) => all.AddGroupReply),
  selectSyncTags: () => solitaire().then((all) => all.SelectSyncTags),
  setProductSpecificate: () => solitaire().then((all) => all.SetProductSpecificate),
  groupReplyData: () => solitaire().then((all) => all.GroupReplyData),
  shareGroupReplyInfo: () => solitaire().then((all) => all.ShareGroupReplyInfo),
} as const;
export type MarketingRoutes = typeof marketingRoutes;
/** What each page asks for that has an entry in the menu, or stands behind one. */
export const marketingRights: Partial<Record<keyof MarketingRoutes, PermissionFlag>> = {
  discountMain: 'discountTicketReadEnable',
  discountTicketDetail: 'discountTicketReadEnable',
  discountClashDetail: 'discountTicketReadEnable',
  discountAnalyze: 'discountTicketDataEnable',
  groupBuying: 'groupBuyingReadEnable',
  addGroupBuying: 'groupBuyingReadEnable',
  groupBuyingData: 'groupBuyingDataEnable',
  groupReply: 'groupRelayReadEnable',
  addGroupReply: 'groupRelayReadEnable',
  groupReplyData: 'groupRelayDataEnable',
};
