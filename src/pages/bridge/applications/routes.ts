import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const bridgeApplicationRoutes = {
  veskoInternalApply: () => screens().then((all) => all.Applications),
  'veskoInternalApply/order': () => screens().then((all) => all.Page),
  'veskoInternalApply/detail': () => screens().then((all) => all.Line),
  'veskoInternalApply/branch/detail': () => screens().then((all) => all.Line),
  'veskoInternalApply/branch/order': () => screens().then((all) => all.Page),
  'veskoInternalApply/preSelect': () => screens().then((all) => all.Start),
  'veskoInternalApply/goods': () => screens().then((all) => all.Goods),
  'veskoInternalApply/goodsSearch': () => screens().then((all) => all.Search),
} as const;
export type BridgeApplicationRoutes = typeof bridgeApplicationRoutes;
export const bridgeApplicationRights: Partial<Record<keyof BridgeApplicationRoutes, PermissionFlag>> = {
  veskoInternalApply: 'innerApplyOrderReadEnable',
  'veskoInternalApply/preSelect': 'innerApplyOrderEditEnable',
};
