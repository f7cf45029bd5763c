import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
/** Links may call it by either of its names. */
const list = () => screens().then((all) => all.TemplateList);
export const requestTemplateRoutes = {
  ...routesOf('requestOrderTemplateReadEnable', {
    requestOrderTemplate: list,
    multipleTemplates: list,
    requestTemplateDetail: () => screens().then((all) => all.TemplateForm),
    requestTemplateProductDetail: () => screens().then((all) => all.GoodsDetail),
  }),
  ...routesOf('opener', {
    requestTemplateProductSelect: () => screens().then((all) => all.SelectGoods),
    requestTemplateProductSearch: () => screens().then((all) => all.SearchGoods),
    SelectTemplateCategory: () => screens().then((all) => all.SelectTemplateCategory),
    multipleDistributeLocation: () => screens().then((all) => all.SelectStores),
    selectMultipleRequestTemplate: () => screens().then((all) => all.SelectMultipleRequestTemplate),
  }),
};
export type RequestTemplateRoutes = typeof requestTemplateRoutes;

declare module '@/core/routes' {
  interface Routes extends RequestTemplateRoutes {}
}
