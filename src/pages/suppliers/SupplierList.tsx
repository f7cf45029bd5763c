import { useCallback } from 'react';
import { View } from 'react-native';
import { ActionButton } from '@/components/bars/BottomBar';
import { IconButton } from '@/components/blocks/IconButton';
import { ReadRow } from '@/components/blocks/ReadRow';
import { usePress } from '@/components/calls';
import type { Choice } from '@/components/kind';
import { cardLook } from '@/components/lists/cardLook';
import { FilteredList } from '@/components/lists/FilteredList';
import { useListFilter } from '@/components/lists/filter';
import type { ListFilter, RecordList } from '@/components/lists/list';
import { PlaceShown } from '@/components/lists/PlaceShown';
import { SwipeRow } from '@/components/lists/SwipeRow';
import type { Ticks } from '@/components/lists/ticks';
import { getSuppliers, type SupplierRecord } from '@/components/pickers/api';
import { chooseStore } from '@/components/pickers/choose';
import { systemLog } from '@/core/journal/systemLog';
import { useAppNavigation } from '@/core/navigation';
import { type User, useUser } from '@/core/rights/user';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Mark } from '@/kit/base/Mark';
import { Press } from '@/kit/base/Press';
import { gray_tip_text } from '@/kit/constants';
import { isChainWide, storesOf } from './places';
import { logOf, removeSuppliers } from './steps';

interface SupplierFilter extends ListFilter {
  /** Whose suppliers; absent: those of the own store. */
  location?: Choice;
}
/** Another store whose suppliers are looked at. */
async function choosePlace(chosen: Choice, { place }: User): Promise<Choice | undefined> {
  const store = await chooseStore({
    selected: chosen,
    chain_professional_is: false,
    queryParams: { location_id_list: place === 'HEADQUARTER' ? '' : chosen.id },
  });
  return store && { id: store.id, name: store.name };
}
const placeOf = ({ location }: SupplierFilter, { locationId }: User) => location?.id ?? locationId;
const suppliers: RecordList<SupplierRecord, SupplierFilter> = {
  title: 'menu_supplier',
  start: { text: '' },
  id: ({ id }) => id,
  async find({ text, offset, limit, ...filter }, user) {
    const startOperateConsumeTime = Date.now();
    const found = await getSuppliers({
      limit,
      offset,
      query_name: text,
      current_location_id: placeOf({ text, ...filter }, user),
      sort_order: 'CREATED_DESC',
    });
    if (found.isSuccess()) systemLog({ data: logOf(t('check'), t('check') + t('supplier')), startOperateConsumeTime });
    return found;
  },
  search: 'search_suppliers',
  groups: (_, user) => [
    {
      kind: 'choose',
      label: 'location',
      key: 'location',
      text: (chosen) => chosen?.name ?? user.locationName,
      open: (chosen = { id: user.locationId, name: user.locationName }) => choosePlace(chosen, user),
    },
  ],
};

/** The suppliers of a store: the headquarters sends its own to others. */
export function SupplierList({ wish }: { wish?: string }) {
  const [filter, setFilter] = useListFilter(suppliers.start, wish);
  const { navigate } = useAppNavigation();
  const user = useUser();
  const [press] = usePress<'delete'>();
  const location = placeOf(filter, user);
  const chainWide = isChainWide(location, user);
  const edit = useCallback(
    (id?: string) => {
      // A region works on the suppliers of one store, too.
      const own = location === user.locationId && user.place !== 'LOCATIONZONE';
      const store = own ? undefined : (filter.location?.name ?? user.locationName);
      navigate('addSupplier', { id, locationId: location, store, wish });
    },
    [navigate, location, user, filter.location, wish],
  );
  const chooseOther = async () => {
    const shown = filter.location ?? { id: user.locationId, name: user.locationName };
    const chosen = await choosePlace(shown, user);
    if (chosen) setFilter({ ...filter, location: chosen.id === user.locationId ? undefined : chosen });
  };
  const mayDelete = user.rights.supplierDeleteEnable ?? false;
  const remove = useCallback(
    (chosen: readonly Choice[], done: () => void, changed = done) =>
      void press('delete', () => removeSuppliers(chosen, location, user, done, changed)),
    [press, location, user],
  );
  const send = (chosen: readonly Choice[], onComplete: () => void) =>
    navigate('selectMultipleLocation', { suppliers: chosen, location, onComplete });
  const card = useCallback(
    (supplier: SupplierRecord, ticks: Ticks<Choice> | undefined, changed: () => void) => (
      <SwipeRow
        id={supplier.id}
        name={supplier.name}
        label={t('delete')}
        disabled={!mayDelete || ticks !== undefined}
        onPress={() => remove([supplier], changed)}
      >
        <SupplierCard
          supplier={supplier}
          ticked={ticks?.has(supplier.id)}
          showSource={user.place !== 'HEADQUARTER'}
          onStores={chainWide ? () => navigate('filterSuppliersBranch', { id: supplier.id, location }) : undefined}
          onPress={() =>
            ticks ? ticks.turn(supplier.id, { id: supplier.id, name: supplier.name }) : edit(supplier.id)
          }
        />
      </SwipeRow>
    ),
    [mayDelete, remove, user.place, chainWide, navigate, location, edit],
  );
  return (
    <FilteredList
      list={suppliers}
      filter={filter}
      onFilter={setFilter}
      row={card}
      beside={
        user.place !== 'COMMON' && (
          <PlaceShown name={filter.location?.name ?? user.locationName} onPress={() => void chooseOther()} />
        )
      }
      right={<IconButton label={t('append')} icon="plus" onPress={() => edit()} />}
      several={
        mayDelete || chainWide
          ? {
              label: 'batch',
              buttons: (chosen: readonly Choice[], done, changed) => [
                ...(mayDelete
                  ? [{ text: t('delete'), kind: 'quiet' as const, onPress: () => remove(chosen, done, changed) }]
                  : []),
                ...(chainWide ? [{ text: t('send_to_stores'), onPress: () => send(chosen, done) }] : []),
              ],
            }
          : undefined
      }
    />
  );
}

interface CardProps {
  supplier: SupplierRecord;
  /** Absent: nothing is being ticked. */
  ticked?: boolean;
  showSource: boolean;
  /** Opens the stores that have it. */
  onStores?: () => void;
  onPress: () => void;
}
function SupplierCard({ supplier, ticked, showSource, onStores, onPress }: CardProps) {
  const { name, contact, phone, create_source } = supplier;
  const ticking = ticked !== undefined;
  return (
    <Press
      role={ticking ? 'checkbox' : 'button'}
      aria-checked={ticked}
      aria-label={name}
      style={cardLook.card}
      onPress={onPress}
    >
      <View style={cardLook.head}>
        <Text numberOfLines={2} size="sm" color="dark" fontWeight="500" style={{ flex: 1 }}>
          {name}
        </Text>
        {ticking ? <Mark shape="square" checked={ticked} /> : <Glyph name="right" size={18} color={gray_tip_text} />}
      </View>
      {onStores && (
        <View style={cardLook.line}>
          <View style={{ flex: 1 }}>
            <ReadRow
              row={['distributed_locations', t('used_location_count', { locationCount: storesOf(supplier).length })]}
            />
          </View>
          {!ticking && (
            <ActionButton kind="second" text={t('distribution_manager')} style={cardLook.button} onPress={onStores} />
          )}
        </View>
      )}
      {showSource && (
        <ReadRow row={['sources', t(create_source === 'HEADQUARTER' ? 'from_headquarters' : 'from_store')]} />
      )}
      <ReadRow row={['contact_person', [contact, phone].filter(Boolean).join('  ')]} />
    </Press>
  );
}
