import { needingElse } from '@/components/needing';

/** The tables stand in for a screen that doesn't know its order; the calendar, when it was a reservation's. */
export const needing = needingElse((props) =>
  'from' in props && props.from === 'reserve' ? 'reserve' : 'overBookingMain',
);
