import type { Choice, Options } from '@/components/types';
import { dayRange } from '@/core/dates/dates';
import type { Query } from '@/core/server/http';
import type { PageQuery } from '@/machines/lists/usePaged';
import type { Doc, DocumentFilter, DocumentsList, Labelled } from '../description';
import { today } from './dates';

/** The list of a kind. The compiler checks its filters here, for machines only know the fields that all kinds have. */
export const defineList = <R extends Doc, F extends DocumentFilter = DocumentFilter>(list: DocumentsList<R, F>) =>
  list as unknown as DocumentsList<R>;
/** What all lists begin with. */
export const emptyFilter: DocumentFilter = { text: '', state: '', dateType: '', from: '', to: '' };
/** What was written today: for the `get initialFilter()` of a list that begins so. */
export const todaysFilter = (): DocumentFilter => {
  const day = today(new Date());
  return { ...emptyFilter, dateType: 'CREATED_DATE', from: day, to: day };
};

const idOf = (one: string | Choice): string => (typeof one === 'string' ? one : one.id);
/** What every list sends: what is chosen under its own name, records by their ids, dates only as a whole range. */
export function listQuery(filter: DocumentFilter & PageQuery): Query {
  const { text: _text, state, dateType, from, to, offset, limit, ...chosen } = filter;
  const [date_min, date_max] = dayRange(from, to);
  return {
    offset,
    limit,
    order_state: state,
    ...(date_min && date_max && dateType && { date_type: dateType, date_min, date_max }),
    ...Object.fromEntries(
      Object.entries<string | readonly (string | Choice)[]>(chosen)
        .filter(([, values]) => values.length)
        .map(([name, values]) => [name, typeof values === 'string' ? values : values.map(idOf)]),
    ),
  };
}
export const CREATED_OR_AUDITED: Options = [
  ['preparation_date', 'CREATED_DATE'],
  ['audit_date', 'AUDIT_DATE'],
];
/** Waiting documents open in the edit page, the others in the detail. */
export const pageByState = (row: Doc): 'page' | 'detail' => (row.state_code === 10 ? 'page' : 'detail');

/** Who made a waiting document, or audited it. */
export const authorRow = (row: Doc): Labelled =>
  row.state_code === 10 ? ['preparation_person', row.creator] : ['auditor', row.auditor];
/** The same, and when. */
export const authorRows = (row: Doc): Labelled[] => [
  authorRow(row),
  row.state_code === 10 ? ['preparation_time', row.created_at] : ['audit_time', row.audited_at],
];
