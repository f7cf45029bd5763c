/** A browser looks after its copies itself. */
export const clearPictures = async (_readTexts: unknown): Promise<void> => undefined;
