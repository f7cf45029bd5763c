import type { FilterGroup } from '@/components/filters';
import type { Choice } from '@/components/types';
import { getScopeType } from '@/core/rights/permission';
import { t } from '@/core/texts';
import type { ListFilter, RecordList } from '../lists/description';
import { chooseStoreOrOwn, chooseStores } from './choose';

type Place<F extends ListFilter> = NonNullable<RecordList<never, F>['place']>;

/**
 * Asks for one store, or for all that the staff member may see: then the filter holds none. Undefined: the user turned
 * back.
 */
async function chooseStoreOrAll<F extends { location?: Choice }>(filter: F): Promise<F | undefined> {
  const allChoice: Choice = { id: '', name: t('all_location') };
  const chosen = await chooseStoreOrOwn(filter.location ?? allChoice, allChoice);
  return chosen && { ...filter, location: chosen.id ? chosen : undefined };
}
/** For `place` of a list: the store whose records it shows. */
export const storePlace = <F extends ListFilter & { location?: Choice }>(
  canChoose?: Place<F>['canChoose'],
): Place<F> => ({
  key: 'location',
  canChoose,
  name: ({ location }) => location?.name ?? t('all_location'),
  choose: chooseStoreOrAll,
});
/** The same for several stores, which the filter holds in the field `key`. */
export const storesPlace = <K extends string, F extends ListFilter & Record<K, readonly Choice[]>>(
  key: K,
  canChoose?: Place<F>['canChoose'],
): Place<F> => ({
  key,
  canChoose,
  name: ({ [key]: [store, ...others] }) =>
    others.length ? t('count_of_stores', { count: others.length + 1 }) : (store?.name ?? t('all_location')),
  async choose(filter) {
    const stores = await chooseStores(filter[key]);
    return stores && { ...filter, [key]: stores };
  },
});
/** One store in the filter panel of a list. `resetFields`: what depends on the store. */
export const storeFilterGroup = <F extends { location?: Choice }>(resetFields?: Partial<F>): FilterGroup<F> => ({
  kind: 'opens',
  label: 'location',
  isVisible: () => getScopeType() !== 'BRANCH',
  text: ({ location }) => location?.name,
  async open(filter) {
    const next = await chooseStoreOrAll(filter);
    if (!next || next.location?.id === filter.location?.id) return undefined;
    return { ...resetFields, location: next.location } as Partial<F>;
  },
});
