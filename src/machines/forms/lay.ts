// How what was changed in a form meets a record that others have changed, too.
/** What was changed of a record. `unanswered`: as it went out when no answer came; the server may hold that by now. */
export interface Changed<V> {
  opened: V;
  values: V;
  unanswered?: V;
}

/** How changes are laid over a newer record that is more than fields. */
export interface Lay<V> {
  over(stored: V, held: Changed<V>): V;
  clashes(stored: V, held: Changed<V>): boolean;
  /** What was changed here and is gone there: saved, it is added anew. A clash, too. */
  gone?(stored: V, held: Changed<V>): readonly string[];
  /** What was changed here and gives way to what is stored: it is told, for it has to be written anew. */
  lost?(stored: V, held: Changed<V>): readonly string[];
}
