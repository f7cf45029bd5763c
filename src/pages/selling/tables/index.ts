// What other features use of tables.
export { type AheadDishes, dropAheadDishes, readAhead } from './aheadDrafts';
export { getTableDetail, type RestaurantTable as Table, type Zone } from './api';
export { limitsOf } from './opening';
export { boardOf, ordersAt, type BoardTable as SeatedTable, tablesIn } from './seating';
export { TableBoard } from './TableBoard';
