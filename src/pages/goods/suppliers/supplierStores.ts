// Which stores have a supplier.
import type { Supplier } from './api';

type WithStores = Pick<Supplier, 'supplier_location_list'>;
export const storesOf = ({ supplier_location_list: list }: WithStores): string[] =>
  (list ?? []).map(({ location_id }) => location_id);
interface StoreVersions {
  /** As the page showed them. */
  opened: readonly string[];
  /** Those that the user has left ticked. */
  chosen: readonly string[];
  /** On the server, perhaps with a colleague's changes. */
  stored: readonly string[];
}
/** Merges what the user and colleagues have changed. */
export function changedStores({ opened, chosen, stored }: StoreVersions) {
  const removed = opened.filter((id) => !chosen.includes(id));
  const added = chosen.filter((id) => !opened.includes(id) && !stored.includes(id));
  return {
    withdrawn: removed.filter((id) => stored.includes(id)),
    merged: [...stored.filter((id) => !removed.includes(id)), ...added],
    added,
  };
}
