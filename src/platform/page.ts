/** Only a browser's page has a language and a title of its own. */
export const describePage = (_language: string, _title: string): void => undefined;
/** A phone takes its own first picture away. */
export const endStarting = (): void => undefined;
/** Nothing for an address that names no server: a phone has no page that it could be completed from. */
export const socketAddress = (address: string): string | undefined => (address.startsWith('ws') ? address : undefined);
