const screens = () => import('./screens');
// Dragging brings large libraries: the editors come by themselves.
const editors = () => import('./menu/ShortcutEditor');
export const homeRoutes = {
  main: () => screens().then((all) => all.Main),
  customData: () => screens().then((all) => all.CustomData),
  homeBranchs: () => screens().then((all) => all.HomeBranchs),
  editApplications: () => editors().then((all) => all.EditApplications),
  editCommonForms: () => editors().then((all) => all.EditCommonForms),
} as const;
export type HomeRoutes = typeof homeRoutes;
