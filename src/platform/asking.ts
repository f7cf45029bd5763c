let last: Promise<unknown> = Promise.resolve();
/** The system's questions for rights come one after another: Android takes a second one for a no, and asks nobody. */
export function askAlone<T>(ask: () => Promise<T>): Promise<T> {
  const answer = last.then(ask);
  last = answer.catch(() => undefined);
  return answer;
}
