// Merges a list that two people have changed at once. Its entries are compared by their names.
import { isEqual } from '@/core/equal';

/** The three versions of what is merged. */
export interface Versions<T> {
  opened: T;
  /** On the server, perhaps with a colleague's changes. */
  stored: T;
  /** In the form. */
  values: T;
}
export const mapVersions = <T, R>({ opened, stored, values }: Versions<T>, select: (version: T) => R): Versions<R> => ({
  opened: select(opened),
  stored: select(stored),
  values: select(values),
});
type Names = readonly string[];

/** Whether the entries that are in both lists have another order. */
export const isSorted = (before: Names, after: Names): boolean =>
  !isEqual(
    after.filter((one) => before.includes(one)),
    before.filter((one) => after.includes(one)),
  );
/** In the order of the form, unless only the colleague has sorted. What either of them has added or removed counts. */
export function mergeLists({ opened, stored, values }: Versions<Names>): Names {
  if (isEqual(opened, stored)) return values;
  if (isEqual(opened, values)) return stored;
  const hasStoredOrder = isSorted(opened, stored) && !isSorted(opened, values);
  const merged = hasStoredOrder ? [...stored, ...values] : [...values, ...stored];
  return [...new Set(merged)].filter((one) => !opened.includes(one) || (stored.includes(one) && values.includes(one)));
}
/** Both have sorted the list, and differently: only one order can be kept. */
export const doBothSort = ({ opened, stored, values }: Versions<Names>): boolean =>
  isSorted(opened, stored) && isSorted(opened, values) && isSorted(stored, values);
