import { routesOf } from '@/core/routes';

const choosers = () => import('./pickers');
const hours = () => import('./businessHoursForms');
export const storeRecordRoutes = {
  ...routesOf('locationReadEnable', {
    storeManage: () => import('./StoreList').then((all) => all.StoreManage),
    storeDetail: () => import('./storeForm').then((all) => all.StoreDetail),
  }),
  ...routesOf('posAuthBarcodeReadEnable', {
    authBarcode: () => import('./AuthBarcode').then((all) => all.AuthBarcode),
  }),
  ...routesOf('opener', {
    regionList: () => choosers().then((all) => all.RegionList),
    storeTag: () => choosers().then((all) => all.StoreTag),
    storeType: () => choosers().then((all) => all.StoreType),
    storeWeek: () => choosers().then((all) => all.StoreWeek),
    businessHours: () => hours().then((all) => all.BusinessHours),
    addAndEditBusinessHour: () => hours().then((all) => all.AddAndEditBusinessHoure),
    storeDistributionCentre: () => choosers().then((all) => all.StoreDistributionCentre),
    storeState: () => choosers().then((all) => all.StoreState),
    selectSingleRegion: () => choosers().then((all) => all.SelectSingleRegion),
    selectLocationZone: () => choosers().then((all) => all.SelectLocationZone),
    selectMultiCity: () => choosers().then((all) => all.SelectMultiCity),
    selectMultiTags: () => choosers().then((all) => all.SelectMultiTags),
  }),
};
export type StoreRecordRoutes = typeof storeRecordRoutes;

declare module '@/core/routes' {
  interface Routes extends StoreRecordRoutes {}
}
