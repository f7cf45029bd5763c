/** Browsers load pictures from their addresses themselves. */
export const fetchHttpImages = async (_url: string): Promise<string> => '';
