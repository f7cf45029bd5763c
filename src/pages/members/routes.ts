// Members: found, made and changed, with all that they hold.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
const records = () => import('./records/screens');
export const memberRoutes = {
  memberManage: () => screens().then((all) => all.MemberManage),
  giveCoupon: () => records().then((all) => all.GiveCoupon),
  memberManageDetail: () => screens().then((all) => all.MemberManageDetail),
  updateBalance: () => screens().then((all) => all.UpdateBalance),
  updateVipLevel: () => screens().then((all) => all.UpdateVipLevel),
  selectVipLevel: () => screens().then((all) => all.LevelsPage),
  couponRecord: () => records().then((all) => all.CustomerCouponRecord),
  BalanceRecord: () => records().then((all) => all.BalanceRecord),
  ConsumeRecord: () => records().then((all) => all.CustomerConsumeRecord),
  GiftRecord: () => records().then((all) => all.GiftRecord),
  customerCardList: () => screens().then((all) => all.CustomerCardList),
  customerCardDetail: () => screens().then((all) => all.CsutomerCardDetail),
} as const;
export type MemberRoutes = typeof memberRoutes;
/** The page of a customer has none: its address opens nothing, and the counter shows it to whoever sells. */
export const memberRights: Partial<Record<keyof MemberRoutes, PermissionFlag>> = {
  memberManage: 'memberManageReadEnable',
  giveCoupon: 'memberManageReadEnable',
  updateBalance: 'customerAdjustBalanceEnable',
  updateVipLevel: 'customerAdjustVipLevelEnable',
  selectVipLevel: 'memberManageReadEnable',
  couponRecord: 'memberManageReadEnable',
  BalanceRecord: 'memberManageReadEnable',
  ConsumeRecord: 'memberManageReadEnable',
  GiftRecord: 'memberManageReadEnable',
  customerCardList: 'memberManageReadEnable',
};
