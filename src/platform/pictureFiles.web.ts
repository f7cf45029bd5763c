/** A browser looks after its copies itself. */
export const clearPictures = (_isNeeded: (name: string) => boolean): void => undefined;
