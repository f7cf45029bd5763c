/** Browsers keep their own bars apart from the page. */
export const useStatusBarHeight = (): number => 0;
