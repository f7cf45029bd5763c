// What other features use of tables.
export { type AheadDishes, dropAhead, readAhead } from './aheadDrafts';
export { getTableDetail, type Table, type Zone } from './api';
export { limitsOf } from './opening';
export { ordersAt, type SeatedTable, seat, tablesIn } from './seating';
export { TableBoard } from './Board';
