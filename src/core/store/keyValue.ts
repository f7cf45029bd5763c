import AsyncStorage from '@react-native-async-storage/async-storage';

/** Empties the device's key-value store but for these entries. */
export async function clearValues(kept: readonly string[] = []): Promise<void> {
  const keys = await AsyncStorage.getAllKeys().catch(() => []);
  await AsyncStorage.multiRemove(keys.filter((key) => !kept.includes(key))).catch(() => undefined);
}
