const screens = () => import('./screens');
export const itemCategoryRoutes = {
  manageClassify: () => screens().then((all) => all.ManageClassify),
  addClassify: () => screens().then((all) => all.AddClassify),
  deleteClassify: () => screens().then((all) => all.DeleteClassify),
  sortClassify: () => import('./order').then((all) => all.SortClassify),
  selectClassify: () => screens().then((all) => all.SelectClassify),
  selectProductCategory: () => screens().then((all) => all.SelectProductCategory),
} as const;
export type ItemCategoryRoutes = typeof itemCategoryRoutes;
