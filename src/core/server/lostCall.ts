// A call whose answer got lost: the server may have carried it out all the same, or may still do so. So whoever must not
// do a thing twice looks for it on the server when no answer comes, and again before the next try:
// 1. the search says what it has found, as a `CallStatus`
// 2. `provenStatus` says what that proves, as long as the call may still arrive
// 3. `judgeRetry` says whether to send it again
// lostCall.test.ts has all cases as a table.
import type { ApiResult } from './http';

/** What became of a call. */
export type CallStatus<T> =
  | { is: 'done'; answer: T } // `answer`: what the lost one would have said
  | { is: 'notDone' } // it can be sent again
  | { is: 'unknown' }; // the server couldn't be asked, or can't tell yet

/** For a call whose answer nobody reads. */
export const DONE: CallStatus<undefined> = { is: 'done', answer: undefined };
/** The same, by a yes or no. Undefined: nobody can tell. */
export const doneIf = (isDone: boolean | undefined): CallStatus<undefined> => {
  if (isDone === undefined) return { is: 'unknown' };
  return isDone ? DONE : { is: 'notDone' };
};
/** By a record that was read again: whether it shows what the call was to do. If it couldn't be read, nobody can tell. */
export const doneIfShown = <R>(
  response: ApiResult<R>,
  isDone: (record: R) => boolean | undefined,
): CallStatus<undefined> => doneIf(response.isSuccess() ? isDone(response.success().data) : undefined);
/** By the record that the call was to make. */
export const doneIfFound = <R>(record: R | undefined): CallStatus<R> =>
  record ? { is: 'done', answer: record } : { is: 'notDone' };

/**
 * In milliseconds: how long after a call the server may still carry it out. The gateways, like the app (`TIMEOUTS` in
 * transport.ts), wait 90 seconds for an answer; the rest is a reserve.
 */
export const LONGEST_WAIT = 120_000;
/** Whether the server may still carry out what was sent then. */
export const mayArrive = (sentAt = 0): boolean => Date.now() - sentAt < LONGEST_WAIT;

/**
 * "It isn't there" proves nothing as long as the call may still arrive. Ask `mayArrive` before the search, which doesn't
 * see what arrives meanwhile. Where it does no harm that both calls are carried out, `mayStillArrive` is false.
 */
export const provenStatus = <T>(found: CallStatus<T>, { mayStillArrive }: { mayStillArrive: boolean }): CallStatus<T> =>
  found.is === 'notDone' && mayStillArrive ? { is: 'unknown' } : found;

/** What another try would do. */
export type Retry<T> =
  | { is: 'needless'; answer: T } // the lost call has done it all
  | { is: 'safe' }
  | { is: 'duplicate' } // the record would be there twice: only the user can want that
  | { is: 'maybeDuplicate' }; // it might be there twice: the user is asked
interface LostTry<T> {
  status: CallStatus<T>;
  /** The user has changed something since the call. */
  isChanged: boolean;
  /** Each call adds a record, or moves money. Otherwise it changes a record, and may do so again. */
  addsRecord: boolean;
}
export function judgeRetry<T>({ status, isChanged, addsRecord }: LostTry<T>): Retry<T> {
  switch (status.is) {
    case 'done':
      if (!isChanged) return { is: 'needless', answer: status.answer };
      return { is: addsRecord ? 'duplicate' : 'safe' };
    case 'notDone':
      return { is: 'safe' };
    case 'unknown':
      return { is: addsRecord ? 'maybeDuplicate' : 'safe' };
  }
}
