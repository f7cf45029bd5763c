const read = async (uri: string): Promise<Blob> => (await fetch(uri)).blob();
export const filePart = async (uri: string, name: string): Promise<Blob> => {
  const file = await read(uri);
  return new File([file], name, { type: file.type });
};
export const sizeOfFile = async (uri: string): Promise<number | undefined> => (await read(uri)).size;
