import type { FilterGroup } from '@/components/filters';
import type { RecordList } from '@/components/lists/list';
import { writeWish } from '@/components/lists/wish';
import { checkSelectTimeOverLimit } from '@/core/dates/queryRight';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import type { User } from '@/core/rights/user';
import type { Doc, Filter, Listed, ListWish, Options } from '../kind';

export type Wish = Omit<ListWish, 'offset' | 'limit'>;
export const anything: Wish = { text: '', state: '', dateType: '', from: '', to: '', picked: {} };
/** What goes on the way through an operation, and brings the list back as it was. */
export const keptWish = (wish: Wish, keeps: readonly string[]): string =>
  writeWish(
    { ...wish, picked: Object.fromEntries(Object.entries(wish.picked).filter(([field]) => keeps.includes(field))) },
    anything,
  );

const STATES: Options = [
  ['all_in', ''],
  ['waiting_audit', 'STATE_INIT'],
  ['audited', 'STATE_AUDIT'],
  ['canceled', 'STATE_CANCEL'],
];
/** A filter of the kind's own. */
function own({ label, field, ...filter }: Filter, user: User): FilterGroup<Wish> {
  const chosen = ({ picked }: Wish) => picked[field] ?? [];
  if ('options' in filter)
    return {
      kind: 'several',
      label,
      options: filter.options,
      chosen: (wish) => chosen(wish).map(({ id }) => id),
      choose: (now, { picked }) => ({ picked: { ...picked, [field]: now.map((id) => ({ id, name: '' })) } }),
    };
  return {
    kind: 'opens',
    label,
    text: (wish) => {
      const [first, ...more] = chosen(wish);
      return first && (more.length ? t('first_of', { name: first.name, count: more.length + 1 }) : first.name);
    },
    open: async ({ picked }) => {
      const change = await filter.choose(picked, user);
      return change && { picked: { ...picked, ...change } };
    },
  };
}

export type DocumentsToList<R extends Doc> = Pick<
  Listed<R>['list'],
  'title' | 'search' | 'find' | 'query' | 'states' | 'dateTypes' | 'filters'
>;
/** The list of a kind of documents: state, dates, and the kind's own filters. */
export const listOf = <R extends Doc>({ states = STATES, ...list }: DocumentsToList<R>): RecordList<R, Wish> => ({
  title: list.title,
  start: anything,
  id: ({ id }) => id ?? '',
  find: (wish, user) => list.find(list.query(wish, user)),
  search: list.search,
  groups: (_wish, user) => [
    ...(states.length
      ? [{ kind: 'one', label: 'order_state', key: 'state', options: states } satisfies FilterGroup<Wish>]
      : []),
    {
      kind: 'days',
      label: 'date_range',
      from: 'from',
      to: 'to',
      of: { key: 'dateType', label: 'date_type', options: list.dateTypes },
    },
    ...list.filters.map((filter) => own(filter, user)),
  ],
  refuses: ({ from, to }) =>
    checkSelectTimeOverLimit(
      { beginTime: from && `${from} 00:00:00`, endTime: to && `${to} 23:59:59` },
      store.getState().staffAdditionalsPermission,
    ).msg,
});
