import { FilterPanel } from '@/components/filters/FilterPanel';
import { STORE_TYPES } from '@/core/constants/options';
import { untranslated } from '@/core/texts';
import type { RowFilter } from './choicePage';
import type { PlaceNode } from './locationTree';

export interface StoreFilter {
  /** DIRECT_STORE, FRANCHISE_STORE; "": both. */
  type: string;
  /** Id of a region; "": all. */
  region: string;
  cities: string[];
  tags: string[];
}
const noFilter: StoreFilter = { type: '', region: '', cities: [], tags: [] };
const cityOf = ({ province = '', city = '' }: PlaceNode) => province + city;
const tagsOf = ({ location_tag_list: tags = [] }: PlaceNode) => tags.map(({ name }) => name);

/** A chosen region comes to the top with its own stores; regions that lose all of theirs are gone. */
export const filterPlaces = (places: readonly PlaceNode[], values: StoreFilter): PlaceNode[] =>
  places.flatMap((place) => {
    if (place.isZone) {
      const isOtherRegion = values.region !== '' && place.id !== values.region;
      if (isOtherRegion)
        return filterPlaces(
          place.contents.filter(({ isZone }) => isZone),
          values,
        );
      const contents = filterPlaces(place.contents, values);
      return contents.length ? [{ ...place, contents }] : [];
    }
    const fits =
      (!values.type || place.location_type === values.type) &&
      (!values.cities.length || values.cities.includes(cityOf(place))) &&
      (!values.tags.length || tagsOf(place).some((tag) => values.tags.includes(tag)));
    return fits ? [place] : [];
  });

export const storeTypes = {
  kind: 'one',
  key: 'type',
  label: 'store_type',
  emptyValue: '',
  options: [['all', ''], ...STORE_TYPES],
} as const;
const flat = (places: readonly PlaceNode[]): PlaceNode[] => places.flatMap((place) => [place, ...flat(place.contents)]);
const options = (texts: readonly string[]) =>
  [...new Set(texts)].filter(Boolean).map((text) => [untranslated(text), text] as const);
function Panel({
  rows,
  values,
  onConfirm,
}: {
  rows: readonly PlaceNode[];
  values: StoreFilter;
  onConfirm: (values: StoreFilter) => void;
}) {
  const places = flat(rows);
  const stores = places.filter(({ isZone }) => !isZone);
  const [cities, tags] = [options(stores.map(cityOf)), options(stores.flatMap(tagsOf))];
  return (
    <FilterPanel<StoreFilter>
      values={values}
      cleared={noFilter}
      onConfirm={onConfirm}
      groups={[
        storeTypes,
        {
          kind: 'one',
          key: 'region',
          label: 'region',
          emptyValue: '',
          options: places.filter(({ isZone }) => isZone).map(({ id, name }) => [untranslated(name), id] as const),
        },
        { kind: 'many', key: 'cities', label: 'city', options: cities, isVisible: () => cities.length > 1 },
        { kind: 'many', key: 'tags', label: 'tags', options: tags, isVisible: () => tags.length > 0 },
      ]}
    />
  );
}
/** Offers what the loaded stores have: their kinds, regions, cities and tags. */
export const storeFilter: RowFilter<PlaceNode, StoreFilter> = {
  initialValues: noFilter,
  filterRows: filterPlaces,
  count: ({ type, region, cities, tags }) => Number(type !== '') + Number(region !== '') + cities.length + tags.length,
  Panel,
};
