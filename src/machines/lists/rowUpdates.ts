/** Passes on records that a page has read, so that the lists below it show the same at once. */
export interface RowUpdates<R> {
  publish(row: R): void;
  /** Call the result to end it. */
  subscribe(listener: (row: R) => void): () => void;
}
export function createRowUpdates<R>(): RowUpdates<R> {
  const listeners = new Set<(row: R) => void>();
  return {
    publish: (row) => listeners.forEach((listener) => listener(row)),
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
