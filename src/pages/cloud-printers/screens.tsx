import { soon } from '@/components/soon';

export const CloundPrinterList = soon();
export const AddHardware = soon();
export const AddandEditCloundPrinter = soon();
export const ChoosePrintRule = soon();
export const ChoosePrintWidth = soon();
