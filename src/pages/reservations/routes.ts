// Tables that guests have reserved.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const reservationRoutes = {
  reserve: () => screens().then((all) => all.Reserve),
  reserveDetail: () => screens().then((all) => all.ReserveDetail),
  editReserve: () => screens().then((all) => all.EditReserve),
  searchReserve: () => screens().then((all) => all.SearchReserve),
  reserveTable: () => screens().then((all) => all.ReserveTable),
} as const;
export type ReservationRoutes = typeof reservationRoutes;
export const reservationRights: Readonly<Record<keyof ReservationRoutes, PermissionFlag>> = {
  reserve: 'tableReserveEnable',
  reserveDetail: 'tableReserveEnable',
  editReserve: 'tableReserveEnable',
  searchReserve: 'tableReserveEnable',
  reserveTable: 'tableReserveEnable',
};
