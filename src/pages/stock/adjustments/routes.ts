import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const adjustmentRoutes = {
  ...routesOf('requestAdjustmentReadEnable', {
    adjustOrder: () => screens().then((all) => all.List),
    adjustOrderDetail: () => screens().then((all) => all.Detail),
    adjustOrderProductDetail: () => screens().then((all) => all.LineDetail),
  }),
  ...routesOf(
    ['requestAdjustmentReadEnable', 'requestAdjustmentEditEnable'],
    {
      addAdjustmentProductDetailOperate: () => screens().then((all) => all.Line),
      addAdjustmentOrderDetail: () => screens().then((all) => all.Page),
    },
    'adjustOrder',
  ),
  ...routesOf('requestAdjustmentEditEnable', {
    addAdjustmentOrder: () => screens().then((all) => all.Form),
    addAdjustmentProductSelect: () => screens().then((all) => all.Goods),
    addAdjustmentOrderProductSearch: () => screens().then((all) => all.Search),
  }),
};
export type AdjustmentRoutes = typeof adjustmentRoutes;

declare module '@/core/routes' {
  interface Routes extends AdjustmentRoutes {}
}
