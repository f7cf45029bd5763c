import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const lossRoutes = routesOf('productLossOrderReadEnable', {
  productLossOrder: () => screens().then((all) => all.List),
  addProductLossOrder: () => screens().then((all) => all.Form),
  addProductLossOrderDetails: () => screens().then((all) => all.Page),
  addProductLossOrderProductSelect: () => screens().then((all) => all.Goods),
  addProductLossOrderProductSearch: () => screens().then((all) => all.Search),
  addProductLossOrderProductDetails: () => screens().then((all) => all.Line),
});
export type LossRoutes = typeof lossRoutes;

declare module '@/core/routes' {
  interface Routes extends LossRoutes {}
}
