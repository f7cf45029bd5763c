// What other features use of reservations.
export { reserveDishes } from './reserveDishes';
