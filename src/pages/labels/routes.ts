// Labels of processed goods, and price tags.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const labelRoutes = {
  labelPrinting: () => screens().then((all) => all.LabelPrinting),
  labelPrintingDetail: () => screens().then((all) => all.LabelPrintingDetail),
  labelPrintingOperate: () => screens().then((all) => all.LabelPrintingOperate),
  priceTagPrint: () => screens().then((all) => all.PriceTagPrint),
  detailList: () => screens().then((all) => all.DetailList),
  priceTagTemplate: () => screens().then((all) => all.PriceTagTemplate),
} as const;
export type LabelRoutes = typeof labelRoutes;
export const labelRights: Readonly<Partial<Record<keyof LabelRoutes, PermissionFlag>>> = {
  labelPrinting: 'labelPrintingReadEnable',
};
