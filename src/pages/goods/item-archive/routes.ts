import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const itemArchiveRoutes = {
  ...routesOf('documentReadEnable', {
    document: () => screens().then((all) => all.ItemList),
    addDocument: () => screens().then((all) => all.AddDocument),
    documentBatchOperationPage: () => screens().then((all) => all.BatchOperation),
    documentBatchSelectProducts: () =>
      import('@/machines/pickers/variants/screens').then((all) => all.StockProductVariantSelect),
    documentBatchOperationDetail: () => screens().then((all) => all.BatchOperation),
  }),
  ...routesOf('opener', {
    selectCornerMark: () => screens().then((all) => all.SelectCornerMark),
    filterDocumentBranch: () => screens().then((all) => all.FilterSuppliersBranch),
  }),
};
export type ItemArchiveRoutes = typeof itemArchiveRoutes;

declare module '@/core/routes' {
  interface Routes extends ItemArchiveRoutes {}
}
