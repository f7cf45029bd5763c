const choosers = () => import('./choosers');
const hours = () => import('./hours');
export const storeRecordRoutes = {
  storeManage: () => import('./StoreManage').then((all) => all.StoreManage),
  storeDetail: () => import('./store').then((all) => all.StoreDetail),
  regionList: () => choosers().then((all) => all.RegionList),
  storeTag: () => choosers().then((all) => all.StoreTag),
  storeType: () => choosers().then((all) => all.StoreType),
  storeWeek: () => choosers().then((all) => all.StoreWeek),
  businessHours: () => hours().then((all) => all.BusinessHours),
  addAndEditBusinessHour: () => hours().then((all) => all.AddAndEditBusinessHoure),
  storeDistributionCentre: () => choosers().then((all) => all.StoreDistributionCentre),
  storeState: () => choosers().then((all) => all.StoreState),
  selectSingleRegion: () => choosers().then((all) => all.SelectSingleRegion),
  selectMultiCity: () => choosers().then((all) => all.SelectMultiCity),
  selectMultiTags: () => choosers().then((all) => all.SelectMultiTags),
  authBarcode: () => import('./AuthBarcode').then((all) => all.AuthBarcode),
} as const;
export type StoreRecordRoutes = typeof storeRecordRoutes;
export const storeRecordRights = {
  storeManage: 'locationReadEnable',
  storeDetail: 'locationReadEnable',
  authBarcode: 'posAuthBarcodeReadEnable',
} as const;
