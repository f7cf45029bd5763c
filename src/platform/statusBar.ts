import { useContext } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/**
 * How much of a page lies under the phone's own bar with the clock: fingers reach nothing there. It changes when the
 * phone is turned; Android's `StatusBar.currentHeight` is that of the start, and 0 when it is read before the window is up.
 */
export const useStatusBarHeight = (): number => useContext(SafeAreaInsetsContext)?.top ?? 0;
