import { View } from 'react-native';
import { confirmAndDelete, deletionOf } from '@/components/calls/deletion';
import { cardStyles } from '@/components/cards/cardStyles';
import { joinNames, t } from '@/core/texts';
import { Chevron, Text, Touchable } from '@/kit';
import type {
  ListActionContext,
  ListAction,
  ListCardContext,
  ListFilter,
  ListKind,
} from '@/machines/lists/description';
import { listPage } from '@/machines/lists/ListPage';
import { batchDeleteProperties, deleteProperties, readAllProperties } from '../api';
import type { CateringProperty } from '../properties';
import type { LibraryKind } from './kinds';

type Row = CateringProperty & { id: string };
const nameOf = ({ name }: Row) => name;
function remove(
  rows: readonly Row[],
  { type, deleteQuestion }: LibraryKind,
  context: ListActionContext<ListFilter>,
): Promise<void> {
  const ids = rows.map(({ id }) => id);
  const [first = '', ...rest] = ids;
  const names = rows.map(nameOf).join('、');
  return confirmAndDelete(
    [joinNames(rows.map(nameOf)), t(deleteQuestion)],
    {
      ...deletionOf<Row>(
        ids,
        () => (rest.length ? batchDeleteProperties({ id_list: ids }) : deleteProperties({ id: first })),
        (page) => readAllProperties({ ...page, property_type_list: type }),
      ),
      recordKey: `property ${ids.join()}`,
      operationLog: () => ({
        operate_cmd: t('delete'),
        operate_content: `${t('delete')}${t(type === 'METHOD' ? 'methods' : 'add_ons')}[${names}]`,
        operate_func: t('attribute_management'),
      }),
      appLog: `删除属性[${names}]`,
      crashTitle: '删除属性异常',
    },
    context,
  );
}
/** The library's list of one type. */
export function propertiesList(library: LibraryKind) {
  const removal: ListAction<Row, ListFilter> = {
    label: 'delete',
    kind: 'quiet',
    isVisible: ({ user }) => user.rights[library.deleteRight] ?? false,
    run: (chosen, context) => remove(chosen, library, context),
  };
  const kind: ListKind<Row, ListFilter> = {
    title: library.listTitle,
    recordNoun: library.title,
    visitLog: library.title,
    initialFilter: { text: '' },
    id: ({ id }) => id,
    name: nameOf,
    pageSize: 30,
    load: ({ text, offset, limit }) =>
      readAllProperties({
        offset,
        limit,
        property_type_list: library.type,
        query_name: text,
        sort_order: 'PROPERTY_POSITION_ASC',
      }),
    search: library.searchPlaceholder,
    renderCard: (property, card) => <PropertiesCard property={property} card={card} />,
    open: ({ id }, { navigation }) => navigation.navigate(library.formRoute, { propertyId: id }),
    addButton: { label: library.createTitle, run: ({ navigation }) => navigation.navigate(library.formRoute) },
    swipeAction: removal,
    bulkActions: [removal],
  };
  return listPage(kind);
}
const PropertiesCard = ({
  property,
  card: { pressProps, checkbox },
}: {
  property: Row;
  card: ListCardContext<ListFilter>;
}) => (
  <Touchable {...pressProps} style={[cardStyles.card, cardStyles.line]}>
    <View style={{ flex: 1, gap: 4 }}>
      <Text numberOfLines={1} size="sm" color="dark" fontWeight="500">
        {property.name}
      </Text>
      <Text numberOfLines={1} size="xs" color="light_gray">
        {joinNames(property.property_value_list.map(({ name }) => name))}
      </Text>
    </View>
    {checkbox ?? <Chevron />}
  </Touchable>
);
