// A call whose answer got lost: the server may have carried it out all the same, or may still do so.

/** What became of a call. */
export type CallStatus<T> =
  | { is: 'done'; answer: T } // `answer`: what the lost one would have said
  | { is: 'notDone' } // it can be sent again
  | { is: 'unknown' }; // the server couldn't be asked, or can't tell yet

/**
 * In milliseconds: how long a call may take at most. Until then the server may still carry it out, so "it isn't there"
 * proves nothing.
 */
export const LONGEST_WAIT = 120_000;
/** Whether the server may still carry out what was sent then. */
export const mayArrive = (sentAt = 0): boolean => Date.now() - sentAt < LONGEST_WAIT;
