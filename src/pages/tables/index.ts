// What other features use of tables.
export { getTableDetail, type Table, type Zone } from './api';
export { ordersAt, type SeatedTable, seat, tablesIn } from './seating';
export { TableBoard } from './Board';
