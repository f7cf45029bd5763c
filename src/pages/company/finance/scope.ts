// Whose money somebody is shown.
import { getScopeType, type ScopeType } from '@/core/rights/permission';
import { store } from '@/core/store';

export interface Asker {
  scope: ScopeType;
  location_id?: string;
  location_zone_id?: string;
}
export function currentAsker(): Asker {
  const { location_id, branch } = store.getState().user;
  return { scope: getScopeType(), location_id, location_zone_id: branch?.location_zone_id };
}
/** A store user asks for the accounts of the store, everybody else for those of a region. */
export const accountScope = ({ scope, location_id, location_zone_id }: Asker) =>
  scope === 'BRANCH' ? { location_id_list: location_id } : { current_location_zone_id: location_zone_id };
export const ownAccounts = () => accountScope(currentAsker());
