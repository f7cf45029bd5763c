import { soon } from '@/components/soon';

export const LabelPrinting = soon();
export const LabelPrintingDetail = soon();
export const LabelPrintingOperate = soon();
export const PriceTagPrint = soon();
export const DetailList = soon();
export const PriceTagTemplate = soon();
