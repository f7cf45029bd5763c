const screens = () => import('./screens');
export const homeRoutes = {
  main: () => screens().then((all) => all.Main),
} as const;
export type HomeRoutes = typeof homeRoutes;
