const documents = () => import('./screens').then((all) => all.applications);
const stores = () => import('./StoreChoice');
export const internalApplicationRoutes = {
  internalApply: () => documents().then((all) => all.List),
  internalApplyDetail: () => documents().then((all) => all.Detail),
  internalApplyOrderProductDetail: () => documents().then((all) => all.LineDetail),
  filterInLocation: () => stores().then((all) => all.FilterInLocation),
  addInternalApply: () => documents().then((all) => all.Form),
  addInternalApplyChainBranch: () => stores().then((all) => all.ChainBranch),
  addInternalApplyInChainBranch: () => stores().then((all) => all.ChainInBranch),
  addInternalApplyOrderProductSelect: () => documents().then((all) => all.Goods),
  addInternalApplyOrderProductSearch: () => documents().then((all) => all.Search),
  addInternalApplyProductDetailOperate: () => documents().then((all) => all.Line),
  addInternalApplyOrderDetail: () => documents().then((all) => all.Page),
} as const;
export type InternalApplicationRoutes = typeof internalApplicationRoutes;
