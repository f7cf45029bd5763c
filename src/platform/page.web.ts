/** What screen readers, fonts and the browser's tab go by. */
export function describePage(language: string, title: string): void {
  document.documentElement.lang = language;
  document.title = title;
}
