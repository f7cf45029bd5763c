export const storageAllowed = (): Promise<boolean> => Promise.resolve(true);
