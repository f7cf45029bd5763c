// Records of which some stand below others.
export interface Branch {
  id: string;
  name: string;
  children: readonly Branch[];
}
export const flatten = <B extends Branch>(tree: readonly B[]): B[] =>
  tree.flatMap((one) => [one, ...flatten(one.children as readonly B[])]);
/** A press opens a branch with all that is below it, or folds it. */
export function turnBranch(open: ReadonlySet<string>, pressed: Branch): ReadonlySet<string> {
  const ids = flatten([pressed]).flatMap(({ id, children }) => (children.length ? id : []));
  const next = new Set(open);
  for (const id of ids) {
    if (open.has(pressed.id)) next.delete(id);
    else next.add(id);
  }
  return next;
}
/** A new order for a level as it is by now: what colleagues have added comes last, what they have deleted is gone. */
export function mergeOrder(sorted: readonly string[], now: readonly string[]): string[] {
  return [...sorted.filter((id) => now.includes(id)), ...now.filter((id) => !sorted.includes(id))];
}
