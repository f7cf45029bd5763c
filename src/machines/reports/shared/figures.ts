// How figures are written, and their columns.
import { moneyText } from '@/components/figures';
import { t, type TextKey } from '@/core/texts';
import { plainText } from '@/core/texts/plainText';
import { asMoney, type ColumnDef } from '../columns';

/** A count as the server writes it; 0 for none. */
export const plainCount = (value: unknown): string => plainText(value) || '0';
export const asCount = (value: unknown): string => moneyText(plainText(value), 0);
export const asQuantity = (value: unknown): string => moneyText(plainText(value), 3);
export const asPercent = (value: unknown): string => `${asMoney(value)}%`;
export type FigureOf<R> = readonly [field: keyof R & string, name: TextKey, show?: typeof asMoney, isSort?: boolean];
/** A column for each figure: money, unless it says how it is written. `sorts`: those that don't say otherwise. */
export const figureColumns = <R extends object>(figures: readonly FigureOf<R>[], sorts = false): ColumnDef<R>[] =>
  figures.map(([field, name, valueFormatter = asMoney, isSort = sorts]) => ({
    field,
    headerName: t(name),
    width: 90,
    align: 'right',
    isSort,
    valueFormatter,
  }));
