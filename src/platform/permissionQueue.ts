let queue: Promise<unknown> = Promise.resolve();
/** Asks for permissions one after another: while a question is open, Android refuses a second one without asking. */
export function askOneAtATime<T>(request: () => Promise<T>): Promise<T> {
  const answer = queue.then(request);
  queue = answer.catch(() => undefined);
  return answer;
}
