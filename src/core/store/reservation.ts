import { createAction } from '@reduxjs/toolkit';
import { cell, set } from './cells';

/** A toggle: each change tells the reservations to read again. */
export const updateReserve = createAction('UPDATE_RESERVE');
export const updateReserveTime = createAction<string>('UPDATE_RESERVE_TIME');
export const reserve = {
  refershReserve: cell(false, { reducers: { UPDATE_RESERVE: (flag) => !flag } }),
  reserveTime: cell('', { reducers: { UPDATE_RESERVE_TIME: set } }),
};
