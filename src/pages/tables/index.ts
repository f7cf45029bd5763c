// What other features use of tables.
export type { Table, Zone } from './api';
export { getTableDetail } from './api';
