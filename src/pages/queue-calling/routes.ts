// Numbers that are called out.
const screens = () => import('./screens');
export const queueCallingRoutes = {
  queueCalling: () => screens().then((all) => all.QueueCalling),
} as const;
export type QueueCallingRoutes = typeof queueCallingRoutes;
