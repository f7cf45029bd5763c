import { useContext } from 'react';
import { Platform, StatusBar } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** How much of a page lies under the phone's own bar with the clock: fingers reach nothing there. */
export function useClockBar(): number {
  const insets = useContext(SafeAreaInsetsContext);
  return (Platform.OS === 'ios' ? insets?.top : StatusBar.currentHeight) ?? 0;
}
