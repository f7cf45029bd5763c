export { AddandEditCloundPrinter, ChoosePrintWidth } from './cloudPrinterForm';
export { AddHardware, CloundPrinterList } from './CloudPrinterList';
export { ChoosePrintRule } from './rulePage';
