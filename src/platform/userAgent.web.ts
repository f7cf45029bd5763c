export const versionLetter = 'A';
/** Browsers write this header themselves. */
export const getUserAgent = (): Promise<string> => Promise.resolve('');
