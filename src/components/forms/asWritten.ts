import { isAlike } from '@/core/equal';
import { type Changed, laidOver } from './open';

/**
 * For the `look` of a changed record: the record as it was read anew, if all that was changed here stands in it, also as
 * 2.5 for 2.50, and nothing for what was emptied. Else nobody can tell: a server may write the same in another way.
 */
export const asWritten = <V extends object>(stored: V, held: Changed<V>, over = laidOver<V>): V | undefined =>
  isAlike(over(stored, held), stored) ? stored : undefined;
