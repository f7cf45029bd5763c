import { moneyText } from '@/components/figures';
import { asMoney, type ColumnDef } from '@/components/reports';
import type { Amount } from '@/core/numbers';
import { t, type TextKey } from '@/core/texts';

export const asCount = (value: unknown): string => moneyText(value as Amount, 0);
export type FigureOf<R> = readonly [field: keyof R & string, name: TextKey, show?: typeof asMoney];
/** A column for each figure: money, unless it says how it is written. */
export const figureColumns = <R extends object>(figures: readonly FigureOf<R>[]): ColumnDef<R>[] =>
  figures.map(([field, name, show = asMoney]) => ({
    field,
    headerName: t(name),
    width: 90,
    align: 'right',
    valueFormatter: show,
  }));
