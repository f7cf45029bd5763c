import type { Wheel } from '@/kit/Wheels';

export interface ColumnOption<V = string> {
  label: string;
  value: V;
  children?: readonly ColumnOption<V>[];
}
/** One list for each column, or a tree whose levels are the columns. */
export type ColumnData<V> = readonly (readonly ColumnOption<V>[])[] | readonly ColumnOption<V>[];

const isLists = <V>(data: ColumnData<V>): data is readonly (readonly ColumnOption<V>[])[] => Array.isArray(data[0]);
interface Columns<V> {
  wheels: Wheel[];
  /** What is chosen then: the first option where the given value has none. */
  values: V[];
}
/** The wheels for a choice. In a tree each column holds what lies below the choice before it. */
export function columnsOf<V>(data: ColumnData<V>, cols: number, value: readonly V[]): Columns<V> {
  const wheels: Wheel[] = [];
  const values: V[] = [];
  let level = isLists(data) ? data[0] : data;
  for (let column = 0; column < cols && level?.length; column++) {
    const options: readonly ColumnOption<V>[] = level;
    const at = Math.max(
      0,
      options.findIndex((option) => option.value === value[column]),
    );
    wheels.push({ options: options.map(({ label }) => label), at });
    const chosen = options[at];
    if (chosen) values.push(chosen.value);
    level = isLists(data) ? data[column + 1] : chosen?.children;
  }
  return { wheels, values };
}
/** The choice after a wheel has turned: what lay below the old one no longer counts. */
export function valuesAfterTurn<V>(
  data: ColumnData<V>,
  cols: number,
  value: readonly V[],
  column: number,
  at: number,
): V[] {
  const { values } = columnsOf(data, cols, value);
  let level = isLists(data) ? data[column] : data;
  if (!isLists(data))
    for (const ancestor of values.slice(0, column))
      level = level?.find((option) => option.value === ancestor)?.children;
  const chosen = level?.[at];
  if (!chosen) return values;
  const rest = isLists(data) ? values.slice(column + 1) : [];
  return columnsOf(data, cols, [...values.slice(0, column), chosen.value, ...rest]).values;
}
