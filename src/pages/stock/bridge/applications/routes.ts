import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const bridgeApplicationRoutes = {
  ...routesOf('innerApplyOrderReadEnable', {
    veskoInternalApply: () => screens().then((all) => all.Applications),
    'veskoInternalApply/order': () => screens().then((all) => all.Page),
    'veskoInternalApply/detail': () => screens().then((all) => all.Line),
  }),
  ...routesOf(
    ['innerApplyOrderReadEnable', 'innerApplyOrderEditEnable'],
    {
      'veskoInternalApply/branch/detail': () => screens().then((all) => all.Line),
      'veskoInternalApply/branch/order': () => screens().then((all) => all.Page),
    },
    'veskoInternalApply',
  ),
  ...routesOf(
    'innerApplyOrderEditEnable',
    {
      'veskoInternalApply/preSelect': () => screens().then((all) => all.Start),
      'veskoInternalApply/goods': () => screens().then((all) => all.Goods),
      'veskoInternalApply/goodsSearch': () => screens().then((all) => all.Search),
    },
    'veskoInternalApply',
  ),
};
export type BridgeApplicationRoutes = typeof bridgeApplicationRoutes;

declare module '@/core/routes' {
  interface Routes extends BridgeApplicationRoutes {}
}
