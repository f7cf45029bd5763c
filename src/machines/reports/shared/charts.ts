// Charts from rows.
import { COMMON_LIINE_SETTING, COMMON_PIE_SETTING, lineForData, signedRows } from '@/components/charts/options';
import { formatDate, MOMENT } from '@/core/dates/dates';
import { isZero, numberFixed } from '@/core/numbers';
import { t } from '@/core/texts';
import type { ChartBlock, ReportFilter } from '../description';

const roomy = {
  grid: { left: 0, right: 12, top: 34, bottom: 0, containLabel: true },
  yAxis: { ...COMMON_LIINE_SETTING.yAxis, splitNumber: 4 },
};
const lineOf = (line: (typeof COMMON_LIINE_SETTING.series)[number], rows: readonly object[]) => ({
  ...line,
  symbol: rows.length > 1 ? 'none' : 'circle', // one point makes no line
  symbolSize: 8,
  areaStyle: { ...line.areaStyle, opacity: 0.25 },
});
/** One figure over time, as bars or as a line. */
export const seriesChart = <R extends object>(
  rows: readonly R[],
  time: keyof R & string,
  value: keyof R,
  name: string,
  theme: 'bar' | 'line',
): ChartBlock => ({
  kind: 'chart',
  theme,
  option: {
    ...COMMON_LIINE_SETTING,
    ...roomy,
    legend: { show: false },
    grid: { ...roomy.grid, top: 10 },
    series:
      theme === 'bar'
        ? [{ type: 'bar', barMaxWidth: 24 }]
        : COMMON_LIINE_SETTING.series.slice(0, 1).map((line) => lineOf(line, rows)),
    dataset: { dimensions: [time, name], source: rows.map((row) => ({ ...row, [name]: row[value] })) },
  },
});
type Days = Pick<ReportFilter<unknown>, 'from' | 'to'>;
/** Whether it is an hour of a single day, and still to come. */
const isToCome = (time: unknown, { from, to }: Days): boolean =>
  from === to && /^\d\d:/.test(String(time)) && `${from} ${String(time)}` > formatDate(new Date(), MOMENT);
/** A figure over time, compared with the period before. `counted`: there is nothing between 1 and 2. */
export function trendChart<R extends object>(
  rows: readonly R[],
  days: Days,
  time: keyof R & string,
  current: keyof R,
  last: keyof R,
  counted = false,
): ChartBlock {
  // At 0, the hours to come would look as if sales had stopped.
  const hasValue = (row: R) => !isToCome(row[time], days) || !isZero(row[current] as string);
  const source = rows.map((row) => (hasValue(row) ? row : { ...row, [current]: undefined }));
  return {
    kind: 'chart',
    theme: 'line',
    option: {
      ...COMMON_LIINE_SETTING,
      legend: { ...COMMON_LIINE_SETTING.legend, top: 0 },
      ...roomy,
      yAxis: { ...roomy.yAxis, minInterval: counted ? 1 : 0 },
      series: COMMON_LIINE_SETTING.series.map((line, at) => lineOf(line, at ? rows : rows.filter(hasValue))),
      dataset: { dimensions: [time, t('current_cycle'), t('last_cycle')], source: lineForData(source, current, last) },
    },
  };
}
/** Figures side by side in bars, each under its name. */
export const barChart = <R extends object>(
  rows: readonly R[],
  time: keyof R & string,
  values: readonly (readonly [name: string, value: keyof R])[],
): ChartBlock => ({
  kind: 'chart',
  theme: 'bar',
  option: {
    ...COMMON_LIINE_SETTING,
    legend: { ...COMMON_LIINE_SETTING.legend, top: 0 },
    ...roomy,
    color: ['#226BF3', '#73DEB3'],
    series: values.map(() => ({ type: 'bar', barMaxWidth: 16 })),
    dataset: {
      dimensions: [time, ...values.map(([name]) => name)],
      source: rows.map((row) => ({
        ...row,
        ...Object.fromEntries(values.map(([name, value]) => [name, numberFixed(row[value] as string)])),
      })),
    },
  },
});
/** What an amount is made of; amounts below 0 keep their sign. */
export const shareChart = <R extends object>(rows: readonly R[], name: keyof R, value: keyof R): ChartBlock => ({
  kind: 'chart',
  theme: 'pie',
  option: {
    ...COMMON_PIE_SETTING,
    color: [...COMMON_PIE_SETTING.color, '#F6667A', '#3CC3DF', '#F7D154', '#8695B7', '#B5651D'],
    dataSoureNegative: true,
    series: [{ type: 'pie', label: { show: false }, radius: [68, 102], center: ['50%', 108] }],
    dataset: { dimensions: ['constitute_name', 'constitute_value'], source: signedRows(rows, name, value) },
  },
});
