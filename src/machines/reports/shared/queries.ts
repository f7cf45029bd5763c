// The queries of reports, and the fields that they send: days, a region, stores.
import type { Choice } from '@/components/types';
import { dayRange } from '@/core/dates/dates';
import { type Answer, type ApiResult, isNextPage, rowsInParts, success, withData } from '@/core/server/http';
import { maxIdsInAddress } from '@/core/server/urlLength';
import type { ReportRow } from '../columns';
import type { ReportPart, DataQuery, ReportFilter, Sort } from '../description';
import type { ReportUser } from '../reportUser';

type ServerCall<Q, T> = (params: Q) => Promise<ApiResult<T>>;
type ChosenPlaces = Pick<ReportFilter<unknown>, 'places' | 'region'>;
type ToParams<C, Q> = (filter: ReportFilter<C>, user: ReportUser) => Q | undefined;
/** A query with a single answer. `read` takes what is needed from it; if it gives undefined, the call counts as failed. */
export function dataQuery<C, Q extends object, T>(call: ServerCall<Q, T>, toParams: ToParams<C, Q>): DataQuery<C, T>;
export function dataQuery<C, Q extends object, T, A>(
  call: ServerCall<Q, T>,
  toParams: ToParams<C, Q>,
  read: (answer: Answer<T>) => A | undefined,
): DataQuery<C, A>;
export function dataQuery<C, Q extends object, T>(
  call: ServerCall<Q, T>,
  toParams: ToParams<C, Q>,
  read?: (answer: Answer<T>) => unknown,
): DataQuery<C, unknown> {
  return {
    toParams,
    async send(params) {
      const response = await call(params as Q);
      if (response.isFail()) return response;
      const answer = response.success();
      return withData(success({ data: read ? read(answer) : answer.data }));
    },
  };
}

export interface RowsAnswer<R> {
  rows: readonly R[];
}
/** A list by pages. What comes with the rows, such as sums, is that of the first page. */
export const pagedQuery = <C, Q extends { offset: number; limit: number }, T, A extends RowsAnswer<unknown>>(
  call: ServerCall<Q, T>,
  toParams: ToParams<C, Omit<Q, 'offset' | 'limit'>>,
  read: (answer: Answer<T>) => A | undefined,
  pageSize = 20,
): DataQuery<C, A> => ({
  ...dataQuery(call as unknown as ServerCall<Omit<Q, 'offset' | 'limit'>, T>, toParams, read),
  paging: {
    pageSize,
    count: ({ rows }) => rows.length,
    join: (shown, next) =>
      isNextPage(shown.rows, next.rows) ? { ...shown, rows: [...shown.rows, ...next.rows] } : shown,
  },
});
/** Rows alone. An answer without any may leave out the list. */
export const rowsOnly = <R>({ data }: Answer<readonly R[] | undefined>): RowsAnswer<R> => ({ rows: data ?? [] });
/** Rows with their sums. */
export const withSums = <R>(answer: Answer<readonly R[] | undefined>): RowsAnswer<R> & { sums?: ReportRow } => ({
  ...rowsOnly(answer),
  sums: answer.addition?.summary as ReportRow | undefined,
});
export const reportPart = <C, A>(query: DataQuery<C, A>, blocks: ReportPart<C, A>['blocks']): ReportPart<C, A> => ({
  query,
  blocks,
});

/** Whole days as first and last moment, under the names that the call has for them. */
export function periodFields<F extends string, T extends string>(
  { from, to }: ReportFilter<unknown>,
  first: F,
  last: T,
) {
  const [begin, end] = dayRange(from, to);
  return { [first]: begin, [last]: end } as Record<F | T, string>;
}

/** "3,5"; nothing for none. */
export const idsOf = (chosen: readonly Choice[]): string | undefined => chosen.map(({ id }) => id).join() || undefined;
// Four ways in which calls take stores. A user of the region Z chooses nothing, the store S1, or the region Y; a user of
// the store S2 chooses nothing. The ids that are sent, as region + stores:
//
// |                   | Z: nothing | Z: S1  | Z: Y            | S2: nothing |
// | ----------------- | ---------- | ------ | --------------- | ----------- |
// | `regionAndStores` | Z          | Z + S1 | Z + stores of Y | S2          |
// | `regionOrStores`  | Z          | S1     | all stores of Y | S2          |
// | `storesAlone`     | -          | S1     | all stores of Y | S2          |
// | `ownOrStores`     | Z + ""     | S1     | all stores of Y | S2          |
/** The stores of a chosen region; the region itself if they are too many for an address. */
const storesElseRegion = ({ places, region }: ChosenPlaces, zone?: string) => {
  const isTooLong = maxIdsInAddress(places.map(({ id }) => id)) < places.length;
  return places.length && !(region && isTooLong)
    ? { location_zone_id: undefined, location_id_list: idsOf(places) }
    : { location_zone_id: region?.id ?? zone };
};
/** The region only as long as no store is chosen. */
export const regionOrStores = (filter: ChosenPlaces, { zone, store }: Pick<ReportUser, 'zone' | 'store'>) => ({
  location_id_list: store,
  ...storesElseRegion(filter, zone),
});
/** The region, even if stores are chosen, too; for store users their own store. */
export const regionAndStores = (filter: ChosenPlaces, user: Pick<ReportUser, 'zone' | 'store'>) => {
  const { location_zone_id = user.zone, location_id_list } = regionOrStores(filter, user);
  return { location_zone_id, location_id_list };
};
/** All chosen stores by their ids, also those of a whole region: `ofStores` asks for them in parts. */
export const storesAlone = ({ places }: ReportFilter<unknown>, { store }: ReportUser) => ({
  location_id_list: idsOf(places) ?? store,
});
/** For calls that take no region, and answer with a row for each store. */
export const ofStores =
  <Q extends { location_id_list?: string }, R>(call: ServerCall<Q, R[]>): ServerCall<Q, R[]> =>
  (query) => {
    const ids = query.location_id_list?.split(',') ?? [];
    return ids.length > 1
      ? rowsInParts(ids, (batch) => call({ ...query, location_id_list: batch.join() }))
      : call(query);
  };
/** A store user's own store, whatever is chosen; all others an empty text for all of their region. */
export const ownOrStores = (filter: ReportFilter<unknown>, { store, zone, locationId }: ReportUser) =>
  store ? { location_id_list: locationId } : { location_id_list: '', ...storesElseRegion(filter, zone) };
/** FLOW_MONEY_DESC */
export const sortOrder = (sort: Sort | undefined): string | undefined =>
  sort && `${sort.field}_${sort.isDescending ? 'desc' : 'asc'}`.toUpperCase();
