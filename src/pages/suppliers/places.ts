// Where a supplier belongs, and which stores have it.
import { isChainWide, type User } from '@/core/rights/user';
import type { Supplier } from './api';

/** The headquarters changes its own suppliers; a store's own can be changed wherever they are seen. */
export const mayChange = (
  { create_source }: Pick<Supplier, 'create_source'>,
  location: string,
  user: Pick<User, 'place' | 'locationId'>,
): boolean => create_source === 'LOCATION' || isChainWide(location, user);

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
