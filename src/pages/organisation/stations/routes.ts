// The tables of a store, with their areas and types.
import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const stationRoutes = {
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
} as const;
export type StationRoutes = typeof stationRoutes;
const right: PermissionFlag = 'stationReadEnableNew';
export const stationRights: Readonly<Record<keyof StationRoutes, PermissionFlag>> = {
  stationManage: right,
  stationAreaList: right,
  stationTypeList: right,
  addAndEditStation: right,
  areaStationList: right,
  qrCode: right,
  batchAddStation: right,
  stationTypeManage: right,
  addAndEditStationType: right,
  stationAreaManage: right,
  addAndEditStationArea: right,
};
