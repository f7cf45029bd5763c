// The tables of a store, with their areas and types.
import type { PermissionFlag } from '@/core/rights/permission';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
const right: PermissionFlag = 'stationReadEnableNew';
export const stationRoutes = routesOf(right, {
  stationManage: () => screens().then((all) => all.StationManage),
  stationAreaList: () => screens().then((all) => all.StationAreaList),
  stationTypeList: () => screens().then((all) => all.StationTypeList),
  addAndEditStation: () => screens().then((all) => all.AddAndEditStation),
  areaStationList: () => screens().then((all) => all.AreaStationList),
  qrCode: () => screens().then((all) => all.QRCode),
  batchAddStation: () => screens().then((all) => all.BatchAddStation),
  stationTypeManage: () => screens().then((all) => all.StationTypeManage),
  addAndEditStationType: () => screens().then((all) => all.AddAndEditStationType),
  stationAreaManage: () => screens().then((all) => all.StationAreaManage),
  addAndEditStationArea: () => screens().then((all) => all.AddAndEditStationArea),
});
export type StationRoutes = typeof stationRoutes;

declare module '@/core/routes' {
  interface Routes extends StationRoutes {}
}
