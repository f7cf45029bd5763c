import { routesOf } from '@/core/routes';

const documents = () => import('./screens').then((all) => all.applications);
const stores = () => import('./StoreChoice');
export const internalApplicationRoutes = {
  ...routesOf('innerApplyOrderReadEnable', {
    internalApply: () => documents().then((all) => all.List),
    internalApplyDetail: () => documents().then((all) => all.Detail),
    internalApplyOrderProductDetail: () => documents().then((all) => all.LineDetail),
  }),
  ...routesOf(
    ['innerApplyOrderReadEnable', 'innerApplyOrderEditEnable'],
    {
      addInternalApplyProductDetailOperate: () => documents().then((all) => all.Line),
      addInternalApplyOrderDetail: () => documents().then((all) => all.Page),
    },
    'internalApply',
  ),
  ...routesOf('innerApplyOrderEditEnable', {
    addInternalApply: () => documents().then((all) => all.Form),
    addInternalApplyOrderProductSelect: () => documents().then((all) => all.Goods),
    addInternalApplyOrderProductSearch: () => documents().then((all) => all.Search),
  }),
  ...routesOf('opener', {
    filterInLocation: () => stores().then((all) => all.FilterInLocation),
    addInternalApplyChainBranch: () => stores().then((all) => all.ChainBranch),
    addInternalApplyInChainBranch: () => stores().then((all) => all.ChainInBranch),
  }),
};
export type InternalApplicationRoutes = typeof internalApplicationRoutes;

declare module '@/core/routes' {
  interface Routes extends InternalApplicationRoutes {}
}
