export const stationRoutes = {} as const;
export type StationRoutes = typeof stationRoutes;
export const stationRights = {} as const;
