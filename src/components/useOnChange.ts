import { useEffect, useEffectEvent } from 'react';

/** Runs when the screen opens, and whenever the value is another one. */
export function useOnChange(value: unknown, action: () => void): void {
  const run = useEffectEvent((_value: unknown) => action()); // the linter wants each dependency to be used
  useEffect(() => run(value), [value]);
}
