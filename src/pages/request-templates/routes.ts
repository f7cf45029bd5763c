const screens = () => import('./screens');
export const requestTemplateRoutes = {
  requestOrderTemplate: () => screens().then((all) => all.TemplateList),
  requestTemplateDetail: () => screens().then((all) => all.TemplateForm),
  SelectTemplateCategory: () => screens().then((all) => all.SelectTemplateCategory),
  requestTemplateProductDetail: () => screens().then((all) => all.GoodsDetail),
  requestTemplateProductSelect: () => screens().then((all) => all.SelectGoods),
  requestTemplateProductSearch: () => screens().then((all) => all.SearchGoods),
  multipleDistributeLocation: () => screens().then((all) => all.SelectStores),
  selectMultipleRequestTemplate: () => screens().then((all) => all.SelectMultipleRequestTemplate),
} as const;
export type RequestTemplateRoutes = typeof requestTemplateRoutes;
