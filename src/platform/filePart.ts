import { File } from 'expo-file-system';
import { Platform } from 'react-native';

/** A file of the device as a part of a form. */
export const filePart = async (
  uri: string,
  name: string,
): Promise<Blob | { uri: string; name: string; type: string }> => ({
  name,
  uri: Platform.OS === 'ios' ? uri.replace(/^file:\/\//, '') : uri,
  type: 'multipart/form-data',
});
export const sizeOfFile = async (uri: string): Promise<number | undefined> => new File(uri).size ?? undefined;
