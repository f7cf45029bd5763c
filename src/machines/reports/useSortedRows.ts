import { useMemo, useState } from 'react';
import { sortRows } from './columns';

/** Rows as a table's header sorts them: downwards at first, then the other way at every press. */
export function useSortedRows<R extends object>(rows: readonly R[]) {
  const [sort, setSort] = useState<{ field: string; isDesc?: boolean }>({ field: '' });
  const { field, isDesc } = sort;
  const rowData = useMemo(() => (isDesc === undefined ? rows : sortRows(rows, field, isDesc)), [rows, field, isDesc]);
  const onSortPress = (pressed: string) => setSort((current) => ({ field: pressed, isDesc: !current.isDesc }));
  return { rowData, selectedItem: field, isDesc, onSortPress };
}
