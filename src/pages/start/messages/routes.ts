import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const messageRoutes = routesOf('everybody', {
  news: () => screens().then((all) => all.News),
  systemNotification: () => screens().then((all) => all.SystemNotification),
  newsDetail: () => screens().then((all) => all.NewsDetail),
});
export type MessageRoutes = typeof messageRoutes;

declare module '@/core/routes' {
  interface Routes extends MessageRoutes {}
}
