// What other features use of tables.
export { getTableDetail, type Table, type Zone } from './api';
export { ordersAt, type SeatedTable, seat, tablesIn } from './board';
export { TableBoard } from './Board';
