/** A browser opens no phone app. */
export const bankApps: Readonly<Record<string, string>> = {};
