import { useCallback } from 'react';
import { View } from 'react-native';
import { IconButton } from '@/components/blocks/IconButton';
import { formPage } from '@/components/forms/FormPage';
import { cardLook } from '@/components/lists/cardLook';
import { FilteredList } from '@/components/lists/FilteredList';
import { useListFilter } from '@/components/lists/filter';
import type { ListFilter, RecordList } from '@/components/lists/list';
import { SwipeRow } from '@/components/lists/SwipeRow';
import { pickOne } from '@/components/pickers/choicePage';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { gray_tip_text } from '@/kit/constants';
import { type Brand, getBrandList } from './api';
import { brandForm } from './brand';
import { removeBrand } from './steps';

const idOf = ({ id }: Brand) => id;
const brands: RecordList<Brand, ListFilter> = {
  title: 'brands',
  start: { text: '' },
  id: idOf,
  find: ({ text, offset, limit }) => getBrandList({ offset, limit, query_name: text || undefined }),
  search: 'search_brands',
};
export function BrandManage({ wish }: { wish?: string }) {
  const [filter, setFilter] = useListFilter(brands.start, wish);
  const { navigate } = useAppNavigation();
  const card = useCallback(
    (brand: Brand, _: unknown, changed: () => void) => (
      <SwipeRow id={brand.id} name={brand.name} label={t('delete')} onPress={() => void removeBrand(brand, changed)}>
        <Press
          aria-label={brand.name}
          style={[cardLook.card, cardLook.line]}
          onPress={() => navigate('editBrand', { id: brand.id })}
        >
          <View style={{ flex: 1 }}>
            <Text size="sm" color="dark" fontWeight="500" numberOfLines={2}>
              {brand.name}
            </Text>
            <Text size="xxs" color="light_gray">
              {brand.vendor_code}
            </Text>
          </View>
          <Glyph name="right" color={gray_tip_text} />
        </Press>
      </SwipeRow>
    ),
    [navigate],
  );
  return (
    <FilteredList
      list={brands}
      filter={filter}
      onFilter={setFilter}
      row={card}
      right={<IconButton label={t('create_brand')} icon="plus" onPress={() => navigate('editBrand')} />}
    />
  );
}
export const EditBrand = formPage(brandForm);

const Brands = pickOne<Brand, Brand>({
  title: 'choose_brand',
  hint: 'search_brands',
  empty: 'no_brands',
  search: 'server',
  limit: 20,
  load: ({ search, offset, limit }) => getBrandList({ offset, limit, query_name: search || undefined }),
  text: ({ name }) => name,
  give: (brand) => brand,
  id: idOf,
});
/** `brandNum`: the brand chosen so far. */
export const SelectBrand = ({ brandNum, onBack }: { brandNum?: string; onBack: (brand: Brand) => void }) => (
  <Brands marked={brandNum} onComplete={onBack} />
);
