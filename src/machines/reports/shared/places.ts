// Whose figures they are.
import type { Choice } from '@/components/types';
import { getAllbranchsByPermission } from '@/core/api/locations';
import { openPicker } from '@/core/navigation';
import { type ApiResult, isUndecided, type Query, rowsIn, success } from '@/core/server/http';
import { t } from '@/core/texts';
import { chooseVisibleStore } from '../../pickers/choose';
import type { PlaceRule, ReportFilter } from '../description';
import { periodText, placeText } from '../filterTexts';
import type { ReportUser } from '../reportUser';
import { idsOf } from './queries';

interface Offered {
  isRequired?: boolean;
  queryParams?: Query;
  visible?: boolean;
}
const chooseStores = async (
  selectedList: readonly Choice[],
  offered: Offered & { onRegion?: (region: Choice | undefined) => void },
) => (await openPicker('selectMultipleLocations', { selectedList, ...offered }))?.map(({ id, name }) => ({ id, name }));
/**
 * Several stores, for calls that take no region. `offered`: a filter for the stores that can be
 * chosen.
 */
export const storesWithoutRegions = (emptyText: PlaceRule<never>['emptyText'], offered: Offered): PlaceRule<never> => ({
  emptyText,
  async choose({ places }) {
    const chosen = await chooseStores(places, offered);
    return chosen && { places: chosen };
  },
});
/**
 * Several stores. None means all, or a store user's own; all stores of a region count as that region. `offered` narrows
 * what can be chosen.
 */
export const storesOrRegionAmong = (offered?: Query): PlaceRule<never> => ({
  emptyText: ({ storeName }) => storeName ?? t('all_location'),
  async choose({ places }) {
    let region: Choice | undefined;
    const chosen = await chooseStores(places, {
      queryParams: offered,
      visible: true,
      onRegion: (one) => (region = one),
    });
    return chosen && { places: chosen, region };
  },
});
export const storesOrRegion = storesOrRegionAmong();
/** The days and stores of some figures, as text: for pages that draw this line themselves. */
export const daysAndStores = (filter: ReportFilter<unknown>, user: ReportUser): string =>
  `${periodText(filter)} ${placeText(filter, storesOrRegion.emptyText(user))}`;
/** At least one store. `resetChoices` empties what depends on the former ones; `offered` narrows what can be chosen. */
export const atLeastOneStore = <C>(resetChoices: (chosen: C) => C, offered?: Query): PlaceRule<C> => ({
  emptyText: () => t('select_store_first'),
  async choose({ places, choices }) {
    const stores = await chooseStores(places, { isRequired: true, queryParams: offered, visible: true });
    return stores && idsOf(stores) !== idsOf(places) ? { places: stores, choices: resetChoices(choices) } : undefined;
  },
});
/** Exactly one store. `resetChoices` empties what depends on the former one. */
export const exactlyOneStore = <C>(resetChoices: (chosen: C) => C): PlaceRule<C> => ({
  emptyText: () => t('select_store_first'),
  async choose({ places: [selected], choices }) {
    const store = await chooseVisibleStore(selected);
    return store && store.id !== selected?.id ? { places: [store], choices: resetChoices(choices) } : undefined;
  },
});
/** The page opens with the first store that the staff member may see; without one it asks for a choice. */
export async function firstStore({ store, zone }: ReportUser): Promise<ApiResult<{ places: Choice[] }>> {
  const response = await getAllbranchsByPermission({
    offset: 0,
    limit: 1,
    chain_filter_headquarters: false,
    location_id_list: store,
    location_zone_id: zone,
  });
  if (isUndecided(response)) return response;
  const [first] = rowsIn(response);
  return success({ data: { places: first ? [{ id: first.id, name: first.name }] : [] } });
}
