export const flowRoutes = {} as const;
export type FlowRoutes = typeof flowRoutes;
export const flowRights = {} as const;
