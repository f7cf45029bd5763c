/** Only a browser's page has a language and a title of its own. */
export const describePage = (_language: string, _title: string): void => undefined;
