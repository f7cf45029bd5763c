export const accountRoutes = {} as const;
export type AccountRoutes = typeof accountRoutes;
export const accountRights = {} as const;
