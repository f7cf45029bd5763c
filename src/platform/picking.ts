/** Tells when the user has picked. A phone's picker doesn't say so: it stands above the app, and always answers. */
export const onPicked = (tell: () => void): (() => void) => {
  tell();
  return () => undefined;
};
