// Numbers that are called out.
import { inStore } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const queueCallingRoutes = routesOf(inStore('authCallReadEnable'), {
  queueCalling: () => screens().then((all) => all.QueueCalling),
});
export type QueueCallingRoutes = typeof queueCallingRoutes;

declare module '@/core/routes' {
  interface Routes extends QueueCallingRoutes {}
}
