/** What screen readers, fonts and the browser's tab go by. */
export function describePage(language: string, title: string): void {
  document.documentElement.lang = language;
  document.title = title;
}
/** The app's first picture is there: what public/index.html showed before goes. */
export const endStarting = (): void => document.getElementById('starting')?.remove();
/** An address without a server is of the page's own. */
export const socketAddress = (address: string): string | undefined =>
  new URL(address, location.origin).href.replace(/^http/, 'ws');
