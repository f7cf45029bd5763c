import { atHeadquarters } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const itemCategoryRoutes = {
  ...routesOf(
    atHeadquarters('documentReadEnable'),
    {
      manageClassify: () => screens().then((all) => all.ManageClassify),
      addClassify: () => screens().then((all) => all.AddClassify),
      deleteClassify: () => screens().then((all) => all.DeleteClassify),
      sortClassify: () => import('./CategoryOrder').then((all) => all.SortClassify),
    },
    'document',
  ),
  ...routesOf('opener', {
    selectClassify: () => screens().then((all) => all.SelectClassify),
    selectProductCategory: () => screens().then((all) => all.SelectProductCategory),
  }),
};
export type ItemCategoryRoutes = typeof itemCategoryRoutes;

declare module '@/core/routes' {
  interface Routes extends ItemCategoryRoutes {}
}
