import { STORE_TYPES } from '@/core/constants/options';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { FilterButtonsPanel, FilterContainer } from '../filters/FilterContainer';
import type { Choice } from '../types';

interface Props {
  onCancel: () => void;
  onConfirm: () => void;
  onChooseStoreType: (types: Choice[]) => void;
  onChooseRegion: (regions: Choice[]) => void;
  onChooseCity: (cities: { id: string }[]) => void;
  onChooseTag: (tags: { id: string }[]) => void;
  selectlocationtype?: readonly Choice[];
  selectregion?: readonly Choice[];
  selectCityName?: readonly { id: string }[];
  selecttag?: readonly { id: string }[];
}
/** Which stores: by their kind, region, city and tags. The screen keeps the choices. */
export function SelectLocationsFilterPanel({
  onCancel,
  onConfirm,
  onChooseStoreType,
  onChooseRegion,
  onChooseCity,
  onChooseTag,
  selectlocationtype = [],
  selectregion = [],
  selectCityName = [],
  selecttag = [],
}: Props) {
  const { openByName } = useAppNavigation();
  /** A group whose one button opens a picker and is never chosen itself. */
  const picker = (label: string, route: string, parameters: object) => ({
    isSingle: true,
    options: [{ label, value: 'xxx', removeDefaultClick: true, onClick: () => void openByName(route, parameters) }],
  });
  return (
    <FilterContainer onCancel={onCancel} onConfirm={onConfirm}>
      <FilterButtonsPanel
        isSingle
        title={t('store_type')}
        options={[
          { label: t('all'), value: 'all' },
          ...STORE_TYPES.map(([label, value]) => ({ label: t(label), value })),
        ]}
        selectedValues={selectlocationtype.map(({ id }) => id)}
        onChange={(chosen) => onChooseStoreType(chosen.map(({ value, label }) => ({ id: value, name: label })))}
      />
      <FilterButtonsPanel
        title={t('region')}
        {...picker(t('select_region'), 'selectSingleRegion', {
          selectedRegionList: selectregion,
          isReadOnly: false,
          onComplete: onChooseRegion,
        })}
        count={selectregion.length}
        countText={
          <Text size="sm" color="dark" numberOfLines={1}>
            {t('chosen_region', { name: selectregion[0]?.name ?? '' })}
          </Text>
        }
      />
      <FilterButtonsPanel
        title={t('city')}
        {...picker(t('select_city'), 'selectMultiCity', { cityName: selectCityName, onComplete: onChooseCity })}
        count={selectCityName.length}
      />
      <FilterButtonsPanel
        title={t('tags')}
        {...picker(t('choose_label'), 'selectMultiTags', { selectedTag: selecttag, onComplete: onChooseTag })}
        count={selecttag.length}
      />
    </FilterContainer>
  );
}
