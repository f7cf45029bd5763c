import { isEqual } from '@/core/equal';
import { type Changed, laidOver } from './open';

/**
 * For the `look` of a changed record: the record as it was read anew, if all that was changed here stands in it. Else
 * nobody can tell: a server may write the same in another way.
 */
export const asWritten = <V extends object>(stored: V, held: Changed<V>, over = laidOver<V>): V | undefined =>
  isEqual(over(stored, held), stored) ? stored : undefined;
