// What other features use of tables.
export { getTableDetail, type RestaurantTable, type Zone } from './api';
export { limitsOf } from './guests';
export { dropPreorderDraft, type PreorderDraft, readPreorderDraft } from './preorderDrafts';
export { boardOf, tablesIn } from './seating';
export { TableBoard } from './TableBoard';
