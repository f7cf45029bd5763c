// For tests: a screen that writes down what the till tells it.
import type { Checkout } from '@/core/types/sale';
import type { TillHost } from './tillHost';

/** `agrees`: what the cashier answers when a payment wasn't found. */
export const mockTillHost = <B = Checkout>(events: string[], { agrees } = { agrees: true }): TillHost<B> => ({
  whileBusy: (_, call) => call(),
  onRefused: () => void events.push('refused'),
  onError: () => void events.push('error'),
  onAmountChanged: () => void events.push('amount changed'),
  onUnconfirmed: () => void events.push('unconfirmed'),
  confirmPayAgain: async () => (events.push('pay again?'), agrees),
  confirmGiveUp: async () => (events.push('give up?'), agrees),
  onPaid: ({ earlierAmount }) => void events.push(earlierAmount === undefined ? 'paid' : 'paid earlier'),
});
/** The same, for a cashier who never waits for a payment. */
export const impatientTillHost = <B = Checkout>(events: string[]): TillHost<B> => ({
  ...mockTillHost<B>(events),
  whileBusy(_, call, stopWaiting) {
    const outcome = call();
    stopWaiting?.();
    return outcome;
  },
});
