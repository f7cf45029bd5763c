import { needingElse } from '@/components/needing';

/** The tables stand in for a screen that doesn't know its order. */
export const needing = needingElse('overBookingMain');
