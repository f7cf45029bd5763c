import type { Options } from '../types';

/** Monday is "1". */
export const WEEK: Options = [
  ['weekday_1', '1'],
  ['weekday_2', '2'],
  ['weekday_3', '3'],
  ['weekday_4', '4'],
  ['weekday_5', '5'],
  ['weekday_6', '6'],
  ['weekday_7', '7'],
];
