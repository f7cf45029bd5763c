import { View } from 'react-native';
import { cardLook } from '@/components/blocks/cardLook';
import { Text } from '@/kit';
import { Onward } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { formPage } from '@/machines/forms/FormPage';
import type { ListFilter, ListKind } from '@/machines/lists/list';
import { listPage } from '@/machines/lists/ListPage';
import { pickOne } from '@/machines/pickers/choicePage';
import { type Brand, getBrandList } from './api';
import { brandForm } from './brand';
import { removeBrand } from './steps';

const idOf = ({ id }: Brand) => id;
const brands: ListKind<Brand, ListFilter> = {
  title: 'manage_brands',
  what: 'brands',
  start: { text: '' },
  id: idOf,
  name: ({ name }) => name,
  find: ({ text, offset, limit }) => getBrandList({ offset, limit, query_name: text || undefined }),
  search: 'search_brands',
  card: ({ name, vendor_code }, { press }) => (
    <Press {...press} style={[cardLook.card, cardLook.line]}>
      <View style={{ flex: 1 }}>
        <Text size="sm" color="dark" fontWeight="500" numberOfLines={2}>
          {name}
        </Text>
        <Text size="xxs" color="light_gray">
          {vendor_code}
        </Text>
      </View>
      <Onward />
    </Press>
  ),
  open: ({ id }, { go }) => go.navigate('editBrand', { id }),
  add: { label: 'create_brand', run: ({ go }) => go.navigate('editBrand') },
  aside: { label: 'delete', run: ([brand], context) => brand && removeBrand(brand, context) },
};
export const BrandManage = listPage(brands);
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
