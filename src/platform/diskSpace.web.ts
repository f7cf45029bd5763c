/** Bytes that the browser still gives to the app. */
export const freeSpace = async (): Promise<number> => {
  const { quota = 0, usage = 0 } = await navigator.storage.estimate();
  return quota - usage;
};
