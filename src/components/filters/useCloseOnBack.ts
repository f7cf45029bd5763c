import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { onSystemBack } from '@/platform/backHandler';

/** While something lies open within the screen, the device's back closes that, not the screen. */
export function useCloseOnBack(open: boolean, close: () => void): void {
  const isFocused = useIsFocused();
  const run = useEffectEvent(close);
  useEffect(() => (open && isFocused ? onSystemBack(() => run()) : undefined), [open, isFocused]);
}
