import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';
import { EventBus, EventBusEvent } from '@/core/eventBus';
import { useForeground } from '@/core/foreground';

/**
 * Repeats an action every `ms` milliseconds while the screen is in sight, and at once when the app comes to the front, the
 * network is back or the store has news. `whileCovered`: also while other screens lie over it.
 */
export function useInterval(action: () => void, ms?: number, { whileCovered = false } = {}): void {
  const stack = useNavigation();
  const runInSight = () => {
    if (ms !== undefined && (whileCovered || stack.isFocused()) && AppState.currentState === 'active') action();
  };
  const run = useEffectEvent(runInSight);
  useEffect(() => {
    if (ms === undefined) return undefined;
    const listener = () => run();
    const timer = setInterval(listener, ms);
    EventBus.on(EventBusEvent.STORE_NEWS, listener);
    return () => {
      clearInterval(timer);
      EventBus.off(EventBusEvent.STORE_NEWS, listener);
    };
  }, [ms]);
  useForeground(runInSight);
}
