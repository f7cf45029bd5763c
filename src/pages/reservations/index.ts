// What other features use of reservations.
export { type ReservedDish, queryLocationTableReserveById, saveLocationTableReserveDetailV2 } from './api';
