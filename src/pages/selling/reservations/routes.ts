// Tables that guests have reserved.
import { routesOf } from '@/core/routes';
import { aheadDishesGoTo } from '@/machines/selling/aheadDishes';

const screens = () => import('./screens');
aheadDishesGoTo(() => screens().then((all) => all.reserveDishes));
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
