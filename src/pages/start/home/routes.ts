import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const homeRoutes = routesOf('everybody', {
  main: () => screens().then((all) => all.Main),
  report: () => screens().then((all) => all.ReportsTab),
  customData: () => screens().then((all) => all.CustomData),
  homeBranchs: () => screens().then((all) => all.HomeBranchs),
  editApplications: () => screens().then((all) => all.EditApplications),
  editCommonForms: () => screens().then((all) => all.EditCommonForms),
});
export type HomeRoutes = typeof homeRoutes;

declare module '@/core/routes' {
  interface Routes extends HomeRoutes {}
}
