import { useCallback } from 'react';
import { TitledPage } from '@/components/page/TitledPage';
import { searchWithLocation } from '@/core/api/staff';
import { useAppNavigation } from '@/core/navigation';
import { getScopeType } from '@/core/rights/permission';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import { Chevron } from '@/kit';
import { usePaged } from '@/machines/lists/usePaged';
import { PlaceList } from '@/machines/places/PlaceList';
import type { Place } from '@/machines/places/places';
import type { PlaceRow } from '@/machines/places/regionTree';

/** A store user sees its own store, everybody else a region. */
function scopeQuery() {
  const { location_id, branch } = store.getState().user;
  const location_zone_id = branch?.location_zone_id;
  return getScopeType() === 'BRANCH'
    ? { location_id }
    : { location_zone_id, current_location_zone_id: location_zone_id };
}
const load = () =>
  searchWithLocation({
    location_active: true,
    query_name: '',
    headquarters: false,
    filter_headquarters: false,
    ...scopeQuery(),
  });
/** Regions that hold only regions stay open. */
const holdsStores = ({ stores }: PlaceRow) => Boolean(stores);

/** The merchant's stores in their regions; a press opens one. */
export function StoreManage() {
  const { goBack, navigate } = useAppNavigation();
  const list = usePaged('', 1000, load);
  const rowPropsOf = useCallback(
    ({ kind, id }: Place) =>
      kind === 'store' ? { end: <Chevron />, onPress: () => navigate('storeDetail', { store: id }) } : undefined,
    [navigate],
  );
  return (
    <TitledPage title={t('store_manage')} onBack={goBack}>
      <PlaceList list={list} canFold={holdsStores} rowPropsOf={rowPropsOf} />
    </TitledPage>
  );
}
