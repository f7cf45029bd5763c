// What other features use of reservations.
export { type ReservedDish, saveLocationTableReserveDetailV2 } from './api';
