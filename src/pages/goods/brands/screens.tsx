import { View } from 'react-native';
import { cardStyles } from '@/components/cards/cardStyles';
import { Chevron, Text, Touchable } from '@/kit';
import { formPage } from '@/machines/forms/FormPage';
import type { ListFilter, ListKind } from '@/machines/lists/description';
import { listPage } from '@/machines/lists/ListPage';
import { pickOne } from '@/machines/pickers/choicePage';
import { type Brand, getBrandList } from './api';
import { brandForm } from './brandForm';
import { removeBrand } from './steps';

const idOf = ({ id }: Brand) => id;
const brands: ListKind<Brand, ListFilter> = {
  title: 'manage_brands',
  recordNoun: 'brands',
  initialFilter: { text: '' },
  id: idOf,
  name: ({ name }) => name,
  load: ({ text, offset, limit }) => getBrandList({ offset, limit, query_name: text || undefined }),
  search: 'search_brands',
  renderCard: ({ name, vendor_code }, { pressProps }) => (
    <Touchable {...pressProps} style={[cardStyles.card, cardStyles.line]}>
      <View style={{ flex: 1 }}>
        <Text size="sm" color="dark" fontWeight="500" numberOfLines={2}>
          {name}
        </Text>
        <Text size="xxs" color="light_gray">
          {vendor_code}
        </Text>
      </View>
      <Chevron />
    </Touchable>
  ),
  open: ({ id }, { navigation }) => navigation.navigate('editBrand', { id }),
  addButton: { label: 'create_brand', run: ({ navigation }) => navigation.navigate('editBrand') },
  swipeAction: { label: 'delete', run: ([brand], context) => brand && removeBrand(brand, context) },
};
export const BrandManage = listPage(brands);
export const EditBrand = formPage(brandForm);

const Brands = pickOne<Brand, Brand>({
  title: 'choose_brand',
  searchPlaceholder: 'search_brands',
  emptySearchText: 'no_brands',
  searchedBy: 'server',
  pageSize: 20,
  load: ({ searchText, offset, limit }) => getBrandList({ offset, limit, query_name: searchText || undefined }),
  text: ({ name }) => name,
  toChoice: (brand) => brand,
  id: idOf,
});
/** `brandNum`: the brand chosen so far. */
export const SelectBrand = ({ brandNum, onBack }: { brandNum?: string; onBack: (brand: Brand) => void }) => (
  <Brands markedId={brandNum} onComplete={onBack} />
);
