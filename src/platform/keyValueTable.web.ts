import { readAll, removeAll, writeValues } from './indexedDb';
import type { StoredRow } from './keyValueTable';
export type { StoredRow } from './keyValueTable';

/** Not in the database: a browser opens that for one tab only, and 200 ms later. */
export const rowTable = {
  write: (rows: readonly StoredRow[]): Promise<void> => writeValues(rows.map((row) => [`row.${row.module}`, row])),
  clear: (): Promise<void> => removeAll('row.'),
  read: (): Promise<StoredRow[]> => readAll('row.'),
};
