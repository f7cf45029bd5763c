/** Browsers draw after each press. */
export const pressInTurn = (press: () => void): void => press();
