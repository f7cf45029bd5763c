export { LabelPrinting, LabelPrintingOperate } from './LabelPrinting';
export { LabelPrintingDetail } from './LabelPrintingDetail';
export { DetailList, PriceTagTemplate } from './priceTagScreens';
export { PriceTagPrint } from './PriceTagPrint';
