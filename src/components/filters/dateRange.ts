import { EDateRange } from '@/core/constants/options';
import { addDays, formatDate } from '@/core/dates/dates';

export interface DateRange {
  dateMin: string;
  dateMax: string;
}
/** First and last day of a range that the list filters offer. Weeks begin on Monday. */
export function getDateRange(range: EDateRange, now = new Date()): DateRange {
  const [year, month] = [now.getFullYear(), now.getMonth()];
  const season = month - (month % 3);
  const monday = addDays(now, -((now.getDay() + 6) % 7));
  const ranges: Partial<Record<EDateRange, [from: Date, to: Date]>> = {
    [EDateRange.TODAY]: [now, now],
    [EDateRange.YESTERDAY]: [addDays(now, -1), addDays(now, -1)],
    [EDateRange.WEEK]: [monday, addDays(monday, 6)],
    [EDateRange.LASTWEEK]: [addDays(monday, -7), addDays(monday, -1)],
    [EDateRange.MONTH]: [new Date(year, month, 1), new Date(year, month + 1, 0)],
    [EDateRange.LASTMONTH]: [new Date(year, month - 1, 1), new Date(year, month, 0)],
    [EDateRange.SEASON]: [new Date(year, season, 1), new Date(year, season + 3, 0)],
    [EDateRange.YEAR]: [new Date(year, 0, 1), new Date(year, 11, 31)],
  };
  const [from, to] = ranges[range] ?? [];
  return { dateMin: from ? formatDate(from) : '', dateMax: to ? formatDate(to) : '' };
}
