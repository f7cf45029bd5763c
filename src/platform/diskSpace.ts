import { Paths } from 'expo-file-system';
/** Bytes that are free on the device. */
export const freeSpace = async (): Promise<number> => Paths.availableDiskSpace;
