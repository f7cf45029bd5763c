/** Phones read codes themselves. */
export const prepareScanner = (): void => undefined;
