// Merges a list that two people have changed at once. Its entries are compared by their names.
import { isEqual } from '@/core/equal';

/** Three versions: as it was opened, as it is on the server now, and as it is here. */
export type Versions<T> = readonly [base: T, theirs: T, mine: T];
export const mapVersions = <T, R>([base, theirs, mine]: Versions<T>, select: (version: T) => R): Versions<R> => [
  select(base),
  select(theirs),
  select(mine),
];
type Names = readonly string[];

/** Whether the entries that are in both lists have another order. */
export const isSorted = (before: Names, after: Names): boolean =>
  !isEqual(
    after.filter((one) => before.includes(one)),
    before.filter((one) => after.includes(one)),
  );
/** In the order of `mine`, unless only `theirs` was sorted. What either of them has added or removed counts. */
export function mergeLists([base, theirs, mine]: Versions<Names>): Names {
  if (isEqual(base, theirs)) return mine;
  if (isEqual(base, mine)) return theirs;
  const merged = isSorted(base, theirs) && !isSorted(base, mine) ? [...theirs, ...mine] : [...mine, ...theirs];
  return [...new Set(merged)].filter((one) => !base.includes(one) || (theirs.includes(one) && mine.includes(one)));
}
/** Both have sorted the list, and differently: only one order can be kept. */
export const doBothSort = ([base, theirs, mine]: Versions<Names>): boolean =>
  isSorted(base, theirs) && isSorted(base, mine) && isSorted(theirs, mine);
