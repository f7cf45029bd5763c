import { createAction, type PayloadActionCreator } from '@reduxjs/toolkit';
import { type Cell, cell, set } from './cells';

interface FieldOptions<T> {
  /** Row of the local table that keeps the value. */
  row?: string;
  /** Written, but not read back at start. */
  restore?: false;
  /** Whether what was written can still be used; if not, the cell starts with its first value. */
  isUsable?: (value: T) => boolean;
  /** Of one person in one place: the next one starts with the first value. */
  perSession?: true;
}
/** A value that one action sets whole: its cell and its action creator. An absent payload is kept as null. */
export function field<T>(
  type: string,
  initial: T,
  options: FieldOptions<T> = {},
): [cell: Cell<T>, change: PayloadActionCreator<T>] {
  const change = createAction<T>(type) as unknown as PayloadActionCreator<T>;
  return [cell<T>(initial, { ...options, reducers: { [type]: (_, action) => set(_, action) ?? (null as T) } }), change];
}
