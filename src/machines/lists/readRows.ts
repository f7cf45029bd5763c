/** Records that a page reads one at a time: the lists below it hear of each, and show it so at once. */
export interface ReadRows<R> {
  tell(row: R): void;
  /** The result ends it. */
  hear(ear: (row: R) => void): () => void;
}
export function readRows<R>(): ReadRows<R> {
  const ears = new Set<(row: R) => void>();
  return {
    tell: (row) => ears.forEach((ear) => ear(row)),
    hear(ear) {
      ears.add(ear);
      return () => void ears.delete(ear);
    },
  };
}
