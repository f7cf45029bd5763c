export const settlementRoutes = {} as const;
export type SettlementRoutes = typeof settlementRoutes;
export const settlementRights = {} as const;
