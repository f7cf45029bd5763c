import { formPage } from '@/machines/forms/FormPage';
import { areaForm, typeForm } from './areaAndTypeForms';
import { runForm, stationForm } from './tableForms';

export { AreaStationList } from './AreaTableList';
export { StationAreaList, StationAreaManage, StationManage, StationTypeList, StationTypeManage } from './lists';
export { QRCode } from './QrCodePage';
export const AddAndEditStation = formPage(stationForm);
export const BatchAddStation = formPage(runForm);
export const AddAndEditStationArea = formPage(areaForm);
export const AddAndEditStationType = formPage(typeForm);
