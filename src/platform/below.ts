/** Phones read only what a dialog holds; see `accessibilityViewIsModal`. */
export const holdBelow =
  (_overlay: unknown, _but: number): (() => void) =>
  () =>
    undefined;
