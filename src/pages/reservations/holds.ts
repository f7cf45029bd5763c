// Which reservations hold a table about a time: guests stay for a while.
import { dayRange, parseDate } from '@/core/dates/values';
import type { ApiResult } from '@/core/server/http';
import { queryLocationReserveTableList, type Reservation } from './api';

/** All of a day that weren't cancelled. */
export const reservationsOn = (day: string, location_id: string): Promise<ApiResult<Reservation[]>> => {
  const [date_min, date_max] = dayRange(day, day);
  return queryLocationReserveTableList({
    date_type: 'RESERVE',
    location_id,
    limit: 1000,
    offset: 0,
    date_min,
    date_max,
    filter_reserve_state_list: ['CANCELLED'],
  });
};
const STAY = 2 * 3_600_000;
const timeOf = ({ reserve_at }: Pick<Reservation, 'reserve_at'>) => parseDate(reserve_at)?.getTime() ?? 0;
/** The others, each with its table. */
export const holding = (
  rows: readonly Reservation[],
  own: Pick<Reservation, 'reserve_at'> & { id?: string },
): readonly Reservation[] =>
  rows.filter((one) => one.id !== own.id && one.table_id && Math.abs(timeOf(one) - timeOf(own)) < STAY);
