import AsyncStorage from '@react-native-async-storage/async-storage';

/** Empties the device's key-value store. */
export async function clearValues(): Promise<void> {
  const keys = await AsyncStorage.getAllKeys().catch(() => []);
  await AsyncStorage.multiRemove(keys).catch(() => undefined);
}
