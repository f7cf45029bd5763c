export const storeRecordRoutes = {} as const;
export type StoreRecordRoutes = typeof storeRecordRoutes;
export const storeRecordRights = {} as const;
