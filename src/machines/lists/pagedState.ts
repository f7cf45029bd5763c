// The rows of a list, and how each event changes them.
import { isNextPage } from '@/core/server/http';

type Phase =
  // A call is under way, and reads:
  | 'loading' // the first page, with no rows in sight
  | 'refreshing' // the first page, after the user has pulled the list down
  | 'reloading' // all shown rows, in the background
  | 'loadingMore' // the next page
  // The newest call has ended:
  | 'idle' // there may be more rows
  | 'end' // these are all
  | 'failed';
export interface PagedState<T> {
  /** What the rows were asked for with: another query has other rows. */
  query: string;
  rows: readonly T[];
  phase: Phase;
  /** Number of the newest call: answers to older ones are dropped. */
  callNumber: number;
  /** The newest call was made by a timer, not by the user. */
  isByTimer?: boolean;
  /** Why the newest call failed. */
  why?: string;
  /** What is read when the user tries again: the shown rows may be out of date, or only the next page is missing. */
  retryPhase?: 'reloading' | 'loadingMore';
  /** What came with the rows of the newest answer. */
  addition?: Readonly<Record<string, unknown>>;
}
type UpdateRows<T> = (rows: readonly T[]) => readonly T[];
export type PagedEvent<T> =
  | { type: 'newQuery'; query: string }
  | { type: 'refresh' } // the first page is read again: the rows stay until the answer
  | { type: 'reload' } // all shown rows are read again in the background: after a visit to a row
  | { type: 'updateAndReload'; update: UpdateRows<T> } // the same, but a change is shown at once
  | { type: 'updateRows'; update: UpdateRows<T> } // without a call
  | { type: 'timer' } // a reload by a timer: skipped while another call is under way
  | { type: 'loadMore' } // the end of the rows is in sight, or the user tries again
  | { type: 'answer'; callNumber: number; rows: readonly T[]; pageSize: number; addition?: PagedState<T>['addition'] }
  | { type: 'failure'; callNumber: number; why?: string; localRows?: readonly T[] }; // shown where there would be none

/** The number of loaded rows, if there may be more; undefined: these are all, or are being read. */
export const loadedCount = ({ rows, phase }: PagedState<unknown>): number | undefined =>
  ['idle', 'loadingMore', 'failed'].includes(phase) ? rows.length : undefined;

/** Nothing has been read yet: the list shows that it is loading. */
export const notLoaded: PagedState<never> = { query: '', rows: [], phase: 'loading', callNumber: 0 };

export function pagedReducer<T>(state: PagedState<T>, event: PagedEvent<T>): PagedState<T> {
  const { rows, phase } = state;
  const startCall = (newPhase: Phase): PagedState<T> => ({
    ...state,
    phase: newPhase,
    callNumber: state.callNumber + 1,
    isByTimer: event.type === 'timer',
  });
  if ('callNumber' in event && event.callNumber !== state.callNumber) return state; // a newer call is under way
  switch (event.type) {
    case 'newQuery':
      return { ...notLoaded, query: event.query, callNumber: state.callNumber + 1 };
    case 'refresh':
      return startCall(rows.length ? 'refreshing' : 'loading');
    case 'reload':
      return startCall(rows.length ? 'reloading' : 'loading');
    case 'updateAndReload':
      return { ...startCall('reloading'), rows: event.update(rows) };
    case 'updateRows':
      return { ...state, rows: event.update(rows) };
    case 'timer':
      if (phase !== 'idle' && phase !== 'end' && phase !== 'failed') return state;
      // A list that is known to be empty stays in sight. One that couldn't be read shows that it is loading.
      return startCall(phase === 'failed' && !rows.length ? 'loading' : 'reloading');
    case 'loadMore':
      if (!rows.length) return state;
      if (phase === 'failed') return startCall(state.retryPhase ?? 'loadingMore');
      return phase === 'idle' ? startCall('loadingMore') : state;
    case 'answer': {
      const isFurtherPage = phase === 'loadingMore';
      if (isFurtherPage && !isNextPage(rows, event.rows)) return { ...state, phase: 'end', why: undefined };
      return {
        ...state,
        rows: isFurtherPage ? [...rows, ...event.rows] : event.rows,
        // Rows that are read again come several pages at a time. Some services then send fewer than they were asked for:
        // after any whole number of pages more may follow.
        phase: event.rows.length > 0 && event.rows.length % event.pageSize === 0 ? 'idle' : 'end',
        addition: event.addition,
        why: undefined,
      };
    }
    case 'failure':
      return {
        ...state,
        rows: event.localRows ?? rows,
        phase: 'failed',
        why: event.why,
        retryPhase: phase === 'loadingMore' ? 'loadingMore' : 'reloading',
      };
  }
}

/**
 * Something new at the top moves a row into the next page: it is shown once. Rows that came without their key are all
 * shown.
 */
export function uniqueBy<T>(rows: readonly T[], keyOf: (row: T) => string): readonly T[] {
  const seenKeys = new Set<string>();
  return rows.filter((row) => {
    const key = keyOf(row);
    const isRepeated = Boolean(key) && seenKeys.has(key);
    seenKeys.add(key);
    return !isRepeated;
  });
}
