/** Screens that many features open. */
export const componentRoutes = {
  scan: () => import('./scan/Scan').then((all) => all.Scan),
} as const;
export type ComponentRoutes = typeof componentRoutes;
