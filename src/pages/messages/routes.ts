const screens = () => import('./screens');
export const messageRoutes = {
  news: () => screens().then((all) => all.News),
  systemNotification: () => screens().then((all) => all.SystemNotification),
  newsDetail: () => screens().then((all) => all.NewsDetail),
} as const;
export type MessageRoutes = typeof messageRoutes;
