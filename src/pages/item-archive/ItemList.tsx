import { useCallback } from 'react';
import { View } from 'react-native';
import { BottomBar } from '@/components/bars/BottomBar';
import { GoodsPicture } from '@/components/blocks/GoodsPicture';
import { type Entry, Menu } from '@/components/blocks/Menu';
import { useCall, usePress } from '@/components/calls';
import { choice } from '@/components/filters/choice';
import type { Choice } from '@/components/kind';
import { cardLook } from '@/components/lists/cardLook';
import { FilteredList } from '@/components/lists/FilteredList';
import { useListFilter } from '@/components/lists/filter';
import type { ListFilter, RecordList } from '@/components/lists/list';
import { PlaceShown } from '@/components/lists/PlaceShown';
import type { Ticks } from '@/components/lists/ticks';
import { chooseGoodsCategories, chooseStoreOrOwn } from '@/components/pickers/choose';
import { getChainLocationDetail } from '@/core/api/locations';
import { useAppNavigation } from '@/core/navigation';
import { type User, useUser } from '@/core/rights/user';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Mark } from '@/kit/base/Mark';
import { Press } from '@/kit/base/Press';
import { getProductList, type ListedItem } from './api';
import { managementTypes } from './itemCards';
import { issueItem, issueItems, removeItems } from './steps';

interface ItemFilter extends ListFilter {
  state: string;
  product_mode: string;
  sale_active_is: string;
  management_type: string;
  categories: readonly Choice[];
  /** Whose items; absent: those of where the user works. */
  location?: Choice;
}
const start: ItemFilter = {
  text: '',
  state: '',
  product_mode: '',
  sale_active_is: '',
  management_type: '',
  categories: [],
};
const STATES: Readonly<Record<string, string>> = {
  normal: 'normal_is',
  stop: 'stop_purchase_is',
  sleep: 'stop_sell_is',
  disuse_is: 'disuse_is',
};
const placeOf = ({ location }: ItemFilter, { locationId }: User) => location?.id ?? locationId;
const items: RecordList<ListedItem, ItemFilter> = {
  title: 'menu_product_document',
  start,
  id: ({ id }) => id,
  find: ({ text, state, categories, location, ...asked }, user) =>
    getProductList({
      ...asked,
      query_name: text,
      location_id: placeOf({ ...start, location }, user),
      item_type_id_list: categories.map(({ id }) => id),
      ...(STATES[state] && { [STATES[state]]: true }),
    }),
  search: 'search_items',
  scans: true,
  place: 'location',
  tabs: {
    key: 'state',
    options: [
      ['all', ''],
      ['in_use', 'normal'],
      ['stop_purchase', 'stop'],
      ['sleep', 'sleep'],
      ['given_up', 'disuse_is'],
    ],
  },
  groups: () => [
    choice('category', 'categories', chooseGoodsCategories),
    {
      kind: 'one',
      label: 'sources',
      key: 'product_mode',
      none: '',
      options: [
        ['all', ''],
        ['standard_products', 'NORMAL'],
        ['mall_products', 'SHOP'],
        ['material_classification', 'MATERIAL'],
        ['third_classification', 'THIRD'],
      ],
    },
    {
      kind: 'one',
      label: 'sales_management',
      key: 'sale_active_is',
      none: '',
      options: [
        ['all', ''],
        ['yes', 'true'],
        ['no', 'false'],
      ],
    },
    {
      kind: 'one',
      label: 'management_type',
      key: 'management_type',
      none: '',
      options: [['all', ''], ...managementTypes],
    },
  ],
};

/** The archive of items: the headquarters' own, or what a store has got of them. */
export function ItemList({ wish }: { wish?: string }) {
  const [filter, setFilter] = useListFilter(start, wish);
  const { navigate } = useAppNavigation();
  const user = useUser();
  const [call] = useCall();
  const [press] = usePress<true>();
  const location = placeOf(filter, user);
  /** What may be changed hangs on the place: the form is told before it opens. */
  const open = useCallback(
    (initialDocument?: ListedItem) =>
      call(() => getChainLocationDetail({ id: location }), {
        title: '查询门店详情失败',
        loading: t('loading_data'),
        done: ({ data }) =>
          navigate('addDocument', {
            initialDocument,
            locationId: location,
            isHeadquarter: data.headquarters,
            distributionCenterIs: data.distribution_center_is,
          }),
      }),
    [call, navigate, location],
  );
  const chooseOther = async () => {
    const own = { id: user.locationId, name: user.locationName };
    const chosen = await chooseStoreOrOwn(filter.location ?? own, own);
    // Another place has other items: what narrowed the former ones goes.
    if (chosen && chosen.id !== location)
      setFilter({ ...start, location: chosen.id === user.locationId ? undefined : chosen });
  };
  const mayIssue = user.place === 'HEADQUARTER' && location === user.locationId;
  const mayDelete = user.rights.documentDeleteEnable ?? false;
  const card = useCallback(
    (item: ListedItem, ticks: Ticks<ListedItem> | undefined, changed: () => void) => (
      <ItemCard
        item={item}
        ticks={ticks}
        onPress={() => void open(item)}
        onIssue={mayIssue ? () => void issueItem(item, location, changed) : undefined}
      />
    ),
    [open, mayIssue, location],
  );
  const entries: Entry[] = [
    { name: 'categories', label: t('manage_categories'), off: false, run: () => navigate('manageClassify') },
    { name: 'brands', label: t('manage_brands'), off: false, run: () => navigate('brandManage') },
    {
      name: 'batch',
      label: t('batch_operation'),
      off: false,
      run: () => navigate('documentBatchOperationPage', { location_id: location }),
    },
  ];
  return (
    <FilteredList
      list={items}
      filter={filter}
      onFilter={setFilter}
      row={card}
      beside={
        user.place !== 'COMMON' && (
          <PlaceShown name={filter.location?.name ?? user.locationName} onPress={() => void chooseOther()} />
        )
      }
      right={user.place === 'HEADQUARTER' && <Menu entries={entries} />}
      foot={() =>
        // Elsewhere the form is to read but for a few rows: a new item could not even be named.
        mayIssue && <BottomBar buttons={[{ text: t('new_archive_item'), flex: 1, onPress: () => void open() }]} />
      }
      several={{
        label: 'batch',
        every: (item) => [item.id, item],
        gathers: true,
        buttons: (chosen, done, changed) => [
          ...(mayDelete
            ? [
                {
                  text: t('delete'),
                  kind: 'quiet' as const,
                  onPress: () => void press(true, () => removeItems(chosen, location, mayIssue, done, changed)),
                },
              ]
            : []),
          ...(mayIssue
            ? [
                {
                  text: t('send_to_stores'),
                  kind: 'second' as const,
                  onPress: () => void press(true, () => issueItems(chosen, location, done)),
                },
              ]
            : []),
          {
            text: t('change_fields'),
            onPress: () =>
              navigate('documentBatchOperationDetail', { productList: chosen, location_id: location, onDone: done }),
          },
        ],
      }}
    />
  );
}

interface CardProps {
  item: ListedItem;
  ticks?: Ticks<ListedItem>;
  onPress: () => void;
  onIssue?: () => void;
}
function ItemCard({ item, ticks, onPress, onIssue }: CardProps) {
  const { id, title, item_code, product_variant_psi: psi, disuse_is, header_down_location_ids: issued = [] } = item;
  const ticked = ticks?.has(id);
  const states = [
    disuse_is && t('given_up'),
    psi.stop_purchase_is && t('stop_purchase'),
    psi.stop_sell_is && t('sleep'),
  ].filter(Boolean);
  const units = [...new Set([psi.base_unit, psi.purchase_unit, psi.transfer_unit, psi.inventory_unit])].filter(Boolean);
  const stores = (color: 'grey' | 'primary') => (
    <Text size="xs" color={color}>
      {t('issued_to', { count: issued.length })}
    </Text>
  );
  return (
    <Press
      role={ticks ? 'checkbox' : 'button'}
      aria-checked={ticked}
      aria-label={title}
      style={[cardLook.card, { flexDirection: 'row', gap: 10 }]}
      onPress={() => (ticks ? ticks.turn(id, item) : onPress())}
    >
      <GoodsPicture image={item.product_variant_image} />
      <View style={{ flex: 1, gap: 4 }}>
        <View style={cardLook.line}>
          <Text numberOfLines={2} size="sm" color="dark" fontWeight="500" style={{ flex: 1 }}>
            {title}
          </Text>
          {ticked !== undefined && <Mark shape="square" checked={ticked} />}
        </View>
        <Text numberOfLines={1} size="xs" color="grey">
          {[item_code, psi.spec].filter(Boolean).join('  ')}
        </Text>
        <Text numberOfLines={1} size="xs" color="grey">
          {[psi.item_type_name, units.join(' / ')].filter(Boolean).join('  ')}
        </Text>
        {(states.length > 0 || onIssue) && (
          <View style={cardLook.line}>
            <Text size="xs" color="warning" style={{ flex: 1 }}>
              {states.join('  ')}
            </Text>
            {onIssue && ticks && stores('grey')}
            {onIssue && !ticks && (
              <Press hitSlop={8} aria-label={t('stores_of_item', { name: title })} onPress={onIssue}>
                {stores('primary')}
              </Press>
            )}
          </View>
        )}
      </View>
    </Press>
  );
}
