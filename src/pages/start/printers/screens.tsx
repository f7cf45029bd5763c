import { formPage } from '@/machines/forms/FormPage';
import { listPage } from '@/machines/lists/ListPage';
import { printerForm } from './printerForm';
import { printerList } from './printerList';

export { HardwareSetting } from './HardwareSetting';
export const HardwareList = listPage(printerList);
export const AddAndEditPrinter = formPage(printerForm);
