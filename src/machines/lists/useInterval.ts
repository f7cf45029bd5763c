import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

/**
 * Repeats an action every `ms` milliseconds while the screen is in sight, and at once when the app comes to the front.
 * `whileCovered`: also while other screens lie over it.
 */
export function useInterval(action: () => void, ms?: number, { whileCovered = false } = {}): void {
  const stack = useNavigation();
  const run = useEffectEvent(() => {
    if ((whileCovered || stack.isFocused()) && AppState.currentState === 'active') action();
  });
  useEffect(() => {
    if (ms === undefined) return undefined;
    const timer = setInterval(() => run(), ms);
    const front = AppState.addEventListener('change', () => run());
    return () => {
      clearInterval(timer);
      front.remove();
    };
  }, [ms]);
}
