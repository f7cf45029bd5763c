import { perSession } from './session';

const MAX_AGE = 10_000;
/**
 * A call that can begin before the page that needs its answer: while the settings of that page are read. If the page
 * opens later, it is asked for again.
 */
export function prefetchable<T>(ask: () => Promise<T>) {
  let begun: { at: number; answer: Promise<T> } | undefined;
  perSession(() => (begun = undefined));
  return {
    begin: (): void => void (begun = { at: Date.now(), answer: ask() }),
    read(): Promise<T> {
      const answer = begun && Date.now() - begun.at < MAX_AGE ? begun.answer : ask();
      begun = undefined;
      return answer;
    },
  };
}
