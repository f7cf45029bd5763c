/** Phones read codes themselves. */
export const prepareScanner = async (): Promise<void> => undefined;
