export const staffRoutes = {} as const;
export type StaffRoutes = typeof staffRoutes;
export const staffRights = {} as const;
