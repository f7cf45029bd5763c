export const cloudPrinterTexts = {} as const;
export type CloudPrinterTexts = typeof cloudPrinterTexts;
