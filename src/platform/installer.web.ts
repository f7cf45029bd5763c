/** A browser installs nothing. */
export const installPackage = async (_from: string, _progress: (percent: number) => void): Promise<boolean> => false;
