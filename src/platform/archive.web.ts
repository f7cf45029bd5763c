export const archiveFile = (name: string, bytes: Uint8Array<ArrayBuffer>) => ({
  file: new File([bytes], name, { type: 'multipart/form-data' }),
  remove: (): void => undefined,
});
/** The browser keeps the database open for itself. */
export const databaseCopy = async (_name: string): Promise<Uint8Array | undefined> => undefined;
