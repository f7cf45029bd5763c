/** Browsers draw after each event. */
export const useInTurn =
  <E extends unknown[]>(handler?: (...event: E) => void, _isSeries = false) =>
  (...event: E): void =>
    handler?.(...event);
