import type { TextStyle } from 'react-native';
import { plainText } from '@/core/plainText';
import { scaleSize } from '@/kit/units';

/** A row of a report: plain values by field. */
export type ReportRow = Readonly<Record<string, unknown>>;

export interface ColumnDef<R extends object = ReportRow> {
  headerName?: string;
  field: string;
  /** In design units. */
  width?: number;
  /** Stays at the left edge while the others scroll sideways. */
  pinned?: boolean;
  isSort?: boolean;
  align?: 'left' | 'center' | 'right';
  valueFormatter?: (value: unknown, row: R, index: number) => string;
  /** A press shows the whole text, where the table tells nobody of presses. */
  showEllipsisDetail?: boolean;
  color?: string;
  left?: number;
  right?: number;
  type?: 'index';
}
/** A column with the width it is drawn with. */
export type Sized<R extends object> = ColumnDef<R> & { drawn: number };

export const INDEX_WIDTH = 40;
export const indexColumn = { field: '', type: 'index', width: INDEX_WIDTH, align: 'center' } as const;

/** The pinned columns and the others; narrow tables stretch the others until they fill the room. */
export function grouped<R extends object>(
  columns: readonly ColumnDef<R>[],
  withIndex: boolean,
  room: number,
): { pinned: Sized<R>[]; others: Sized<R>[] } {
  const all = (withIndex ? [indexColumn as ColumnDef<R>, ...columns] : columns).map((column) => ({
    ...column,
    drawn: scaleSize(column.type === 'index' ? INDEX_WIDTH : (column.width ?? 80)),
  }));
  const free = Math.max(0, room - all.reduce((sum, { drawn }) => sum + drawn, 0));
  const isPinned = ({ pinned, type }: Sized<R>) => Boolean(pinned) || type === 'index';
  const others = all.filter((column) => !isPinned(column));
  return {
    pinned: all.filter(isPinned),
    others: others.map((column) => ({ ...column, drawn: column.drawn + free / others.length })),
  };
}
/** What a cell shows: nothing for what is missing and for a bare 0. */
export function cellText<R extends object>(column: ColumnDef<R>, row: R, index: number): string {
  if (column.type === 'index') return String(index + 1);
  const value = (row as ReportRow)[column.field];
  const shown = column.valueFormatter ? column.valueFormatter(value, row, index) : value;
  return !shown || shown === 'null' ? '' : plainText(shown);
}
export const summaryText = ({ field }: { field: string }, summary: ReportRow): string =>
  Object.hasOwn(summary, field) ? plainText(summary[field]) : '-';
export const cellStyle = ({ align, left, right, drawn }: Sized<never>): TextStyle => ({
  width: drawn - (left ?? 0) - (right ?? 0),
  marginLeft: left,
  marginRight: right,
  textAlign: align ?? 'left',
});
/** The screen sorts its own rows: downwards at first, then the other way at each press. */
export const sortRows = <R extends object>(rows: readonly R[], field: string, isDesc: boolean): R[] => {
  const of = (row: R) => Number((row as ReportRow)[field] ?? 0) || 0;
  return rows.toSorted((a, b) => (isDesc ? of(b) - of(a) : of(a) - of(b)));
};
