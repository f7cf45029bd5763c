/** Told which page is open; a build with an analytics service sets it at start. */
export const pageViews = {
  /** iOS. */
  onPageBegin: (_name: string): void => undefined,
  /** All others. */
  onPageStart: (_name: string): void => undefined,
  onPageEnd: (_name: string): void => undefined,
};
