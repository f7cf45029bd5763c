import { reloadAsync } from 'expo-updates';
/** The app starts anew. */
export const restartApp = (): void => void reloadAsync();
