import { type DependencyList, useEffect } from 'react';

/**
 * Loads when the screen opens and whenever an input changes. The token tells, after each wait, that the result has
 * become stale: drop it then.
 */
export function useAsyncEffect(effect: (token: { cancelled: boolean }) => unknown, inputs: DependencyList = []): void {
  useEffect(() => {
    const token = { cancelled: false };
    void effect(token);
    return () => void (token.cancelled = true);
    // oxlint-disable-next-line react/exhaustive-deps
  }, inputs);
}
