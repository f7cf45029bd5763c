const screens = () => import('./screens');
const list = () => screens().then((all) => all.BrandManage);
const form = () => screens().then((all) => all.EditBrand);
export const brandRoutes = {
  brandManage: list,
  manageBrand: list,
  brandDetail: form,
  editBrand: form,
  selectBrand: () => screens().then((all) => all.SelectBrand),
} as const;
export type BrandRoutes = typeof brandRoutes;
