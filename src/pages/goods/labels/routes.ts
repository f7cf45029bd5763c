// Labels of processed goods, and price tags.
import { inStore } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const labelRoutes = {
  ...routesOf('labelPrintingReadEnable', {
    labelPrinting: () => screens().then((all) => all.LabelPrinting),
  }),
  ...routesOf(inStore(), {
    priceTagPrint: () => screens().then((all) => all.PriceTagPrint),
  }),
  // A production receipt leads to its labels, too, which needs no right.
  ...routesOf('opener', {
    labelPrintingDetail: () => screens().then((all) => all.LabelPrintingDetail),
    labelPrintingOperate: () => screens().then((all) => all.LabelPrintingOperate),
    detailList: () => screens().then((all) => all.DetailList),
    priceTagTemplate: () => screens().then((all) => all.PriceTagTemplate),
  }),
};
export type LabelRoutes = typeof labelRoutes;

declare module '@/core/routes' {
  interface Routes extends LabelRoutes {}
}
