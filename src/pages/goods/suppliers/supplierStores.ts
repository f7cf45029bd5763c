// Which stores have a supplier.
import type { Supplier } from './api';

type WithStores = Pick<Supplier, 'supplier_location_list'>;
export const storesOf = ({ supplier_location_list: list }: WithStores): string[] =>
  (list ?? []).map(({ location_id }) => location_id);
/**
 * The user saw the stores `before` and left those of `chosen` ticked; meanwhile colleagues have changed them to `current`.
 * Gives the changes of both.
 */
export function changedStores(before: readonly string[], chosen: readonly string[], current: readonly string[]) {
  const removed = before.filter((id) => !chosen.includes(id));
  const added = chosen.filter((id) => !before.includes(id) && !current.includes(id));
  return {
    withdrawn: removed.filter((id) => current.includes(id)),
    merged: [...current.filter((id) => !removed.includes(id)), ...added],
    added,
  };
}
