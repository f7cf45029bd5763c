// Which stores have a supplier.
import type { Supplier } from './api';

type Sent = Pick<Supplier, 'supplier_location_list'>;
export const storesOf = ({ supplier_location_list: list }: Sent): string[] =>
  (list ?? []).map(({ location_id }) => location_id);
/**
 * What is asked for when somebody saw the stores "before" and left "chosen" ticked, while colleagues have made them
 * "now": the own changes, laid over theirs.
 */
export function changedStores(before: readonly string[], chosen: readonly string[], now: readonly string[]) {
  const taken = before.filter((id) => !chosen.includes(id));
  const added = chosen.filter((id) => !before.includes(id) && !now.includes(id));
  return {
    takenBack: taken.filter((id) => now.includes(id)),
    have: [...now.filter((id) => !taken.includes(id)), ...added],
    added,
  };
}
