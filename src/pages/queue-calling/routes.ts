// Numbers that are called out.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const queueCallingRoutes = {
  queueCalling: () => screens().then((all) => all.QueueCalling),
} as const;
export type QueueCallingRoutes = typeof queueCallingRoutes;
export const queueCallingRights: Readonly<Record<keyof QueueCallingRoutes, PermissionFlag>> = {
  queueCalling: 'authCallReadEnable',
};
