import { formPage } from '@/machines/forms/FormPage';
import { areaForm, typeForm } from './parts';
import { runForm, stationForm } from './tableForms';

export { AreaStationList } from './AreaStationList';
export { StationAreaList, StationAreaManage, StationManage, StationTypeList, StationTypeManage } from './lists';
export { QRCode } from './QRCode';
export const AddAndEditStation = formPage(stationForm);
export const BatchAddStation = formPage(runForm);
export const AddAndEditStationArea = formPage(areaForm);
export const AddAndEditStationType = formPage(typeForm);
