const adjustments = () => import('./screens').then((all) => all.adjustments);
export const stocktakeRoutes = {
  adjustOrder: () => adjustments().then((all) => all.List),
  adjustOrderDetail: () => adjustments().then((all) => all.Detail),
  adjustOrderProductDetail: () => adjustments().then((all) => all.LineDetail),
  addAdjustmentOrder: () => adjustments().then((all) => all.Form),
  addAdjustmentProductSelect: () => adjustments().then((all) => all.Goods),
  addAdjustmentOrderProductSearch: () => adjustments().then((all) => all.Search),
  addAdjustmentProductDetailOperate: () => adjustments().then((all) => all.Line),
  addAdjustmentOrderDetail: () => adjustments().then((all) => all.Page),
} as const;
export type StocktakeRoutes = typeof stocktakeRoutes;
