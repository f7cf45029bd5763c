import { atHeadquarters } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
const list = () => screens().then((all) => all.BrandManage);
const form = () => screens().then((all) => all.EditBrand);
export const brandRoutes = {
  ...routesOf(
    atHeadquarters('documentReadEnable'),
    {
      brandManage: list,
      manageBrand: list,
      brandDetail: form,
      editBrand: form,
    },
    'document',
  ),
  ...routesOf('opener', {
    selectBrand: () => screens().then((all) => all.SelectBrand),
  }),
};
export type BrandRoutes = typeof brandRoutes;

declare module '@/core/routes' {
  interface Routes extends BrandRoutes {}
}
