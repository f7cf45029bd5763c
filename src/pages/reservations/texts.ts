export const reservationTexts = {} as const;
export type ReservationTexts = typeof reservationTexts;
