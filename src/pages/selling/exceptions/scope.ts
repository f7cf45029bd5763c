import type { Choice } from '@/components/types';
import { getScopeType } from '@/core/rights/permission';
import { store } from '@/core/store';

export const ownZone = () => ({ location_zone_id: store.getState().user.branch?.location_zone_id });
/** Staff of a store see what failed there; others may choose a store. */
export const scopeOf = (location?: Choice) => ({
  ...ownZone(),
  location_id: getScopeType() === 'BRANCH' ? store.getState().user.location_id : location?.id,
});
