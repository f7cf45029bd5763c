/** Calls `callback` when the user has picked. On phones at once: their picker covers the app, and always answers. */
export const onPicked = (callback: () => void): (() => void) => {
  callback();
  return () => undefined;
};
