export { AddandEditCloundPrinter, ChoosePrintWidth } from './form';
export { AddHardware, CloundPrinterList } from './list';
export { ChoosePrintRule } from './rulePage';
