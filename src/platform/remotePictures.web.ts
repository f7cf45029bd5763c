/** Browsers read pictures where they lie. */
export const fetchHttpImages = async (_url: string): Promise<string> => '';
