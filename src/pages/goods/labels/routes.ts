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
  // Production receipts lead to the labels of their goods, also for users who may not open the list of all labels.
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
