import { requireParams } from '@/components/requireParams';

/** A screen without its order gives way to the tables, or to the calendar if it belonged to a reservation. */
export const requireOrder = requireParams((props) =>
  'from' in props && props.from === 'reserve' ? 'reserve' : 'overBookingMain',
);
