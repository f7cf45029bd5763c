// Members: found, made and changed, with all that they hold.
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
const records = () => import('./records/screens');
export const memberRoutes = {
  ...routesOf('memberManageReadEnable', {
    memberManage: () => screens().then((all) => all.MemberManage),
    selectVipLevel: () => screens().then((all) => all.LevelsPage),
  }),
  ...routesOf(
    'customerAdjustBalanceEnable',
    {
      updateBalance: () => screens().then((all) => all.UpdateBalance),
    },
    'memberManage',
  ),
  ...routesOf(
    'customerAdjustVipLevelEnable',
    {
      updateVipLevel: () => screens().then((all) => all.UpdateVipLevel),
    },
    'memberManage',
  ),
  // The counter opens the page of a customer that it has created, and that page all others.
  ...routesOf(
    'opener',
    {
      memberManageDetail: () => screens().then((all) => all.MemberManageDetail),
      giveCoupon: () => records().then((all) => all.GiveCoupon),
      couponRecord: () => records().then((all) => all.CustomerCouponRecord),
      BalanceRecord: () => records().then((all) => all.BalanceRecord),
      ConsumeRecord: () => records().then((all) => all.CustomerConsumeRecord),
      GiftRecord: () => records().then((all) => all.GiftRecord),
      customerCardList: () => screens().then((all) => all.CustomerCardList),
      customerCardDetail: () => screens().then((all) => all.CsutomerCardDetail),
    },
    'memberManage',
  ),
};
export type MemberRoutes = typeof memberRoutes;

declare module '@/core/routes' {
  interface Routes extends MemberRoutes {}
}
