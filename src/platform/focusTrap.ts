/** Phones read only what a dialog holds; see `accessibilityViewIsModal`. */
export const disableBelow =
  (_overlay: unknown, _but: number): (() => void) =>
  () =>
    undefined;
