// Filters for lists of documents. Warehouses belong to stores.
import { choiceFilter, severalText } from '@/components/filters/choice';
import type { Choice } from '@/components/types';
import { Toast } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
import { chooseStaffs, chooseStores, chooseWarehouses } from '@/machines/pickers/choose';

type ChosenRecords<K extends string> = Readonly<Record<K, Choice[]>>;
/**
 * `dependentFilters`: filters such as warehouses, which belong to the stores. They are emptied unless stores were only
 * added to those that were chosen before.
 */
export const storesFilter = <K extends string>(
  label: TextKey,
  key: K,
  dependentFilters: readonly K[],
  choose = chooseStores,
) =>
  ({
    kind: 'opens',
    label,
    text: (filter: ChosenRecords<K>) => severalText(filter[key]),
    open: async (filter: ChosenRecords<K>) => {
      const before = filter[key];
      const stores = await choose(before);
      if (!stores) return undefined;
      const added = stores.filter(({ id }) => !before.some((one) => one.id === id));
      const keepsAll = before.length > 0 && before.length + added.length === stores.length;
      const emptied = keepsAll ? [] : dependentFilters.map((filterKey) => [filterKey, []] as const);
      // The first store stays the first one, since the chosen warehouses are its own.
      return { ...Object.fromEntries(emptied), [key]: keepsAll ? [...before, ...added] : stores } as ChosenRecords<K>;
    },
  }) as const;
/** The warehouses of the one store that is chosen. */
export const warehousesFilter = <K extends string>(
  label: TextKey,
  key: K,
  [store, stores]: [TextKey, K],
  only?: 'PRODUCE',
) =>
  ({
    kind: 'opens',
    label,
    text: (filter: ChosenRecords<K>) => severalText(filter[key]),
    open: async (filter: ChosenRecords<K>) => {
      const [chosenStore, secondStore] = filter[stores];
      if (!chosenStore) return void Toast.fail(t('store_before_warehouses', { store: t(store) }), 1);
      if (secondStore) {
        Toast.fail(t('warehouses_of_one_store', { warehouse: t(label) }), 1);
        return { [key]: [] as Choice[] } as ChosenRecords<K>;
      }
      const chosen = await chooseWarehouses(filter[key], chosenStore.id, only);
      return chosen && ({ [key]: chosen } as ChosenRecords<K>);
    },
  }) as const;
export const salesmenFilter = choiceFilter('salesman', 'salesman_staff_id_list', chooseStaffs);
