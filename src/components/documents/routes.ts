const screens = () => import('./screens');
/** Screens that all kinds share. */
export const documentRoutes = {
  result: () => screens().then((all) => all.Result),
} as const;
export type DocumentRoutes = typeof documentRoutes;
