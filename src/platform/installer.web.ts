/** A browser installs nothing. */
export const fetchPackage = async (
  _from: string,
  _progress: (percent: number) => void,
): Promise<(() => Promise<void>) | undefined> => undefined;
