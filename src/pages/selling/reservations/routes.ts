// Tables that guests have reserved.
import { routesOf } from '@/core/routes';
import { setPreorderSaver } from '@/machines/selling/savePreorder';

const screens = () => import('./screens');
setPreorderSaver(() => screens().then((all) => all.reserveDishes));
export const reservationRoutes = routesOf('tableReserveEnable', {
  reserve: () => screens().then((all) => all.Reserve),
  reserveDetail: () => screens().then((all) => all.ReserveDetail),
  editReserve: () => screens().then((all) => all.EditReserve),
  searchReserve: () => screens().then((all) => all.SearchReserve),
  reserveTable: () => screens().then((all) => all.ReserveTable),
});
export type ReservationRoutes = typeof reservationRoutes;

declare module '@/core/routes' {
  interface Routes extends ReservationRoutes {}
}
