import { isAlike } from '@/core/equal';
import { laidOver } from './open';
import type { Changed } from './lay';

/**
 * For the `look` of a changed record: the record as it was read anew, if all that was changed here stands in it, also as
 * 2.5 for 2.50, and nothing for what was emptied. False: it is the one that was opened, and nothing is stored. Else nobody
 * can tell: a server may write the same in another way. `sent`: what of a record goes out.
 */
export function asWritten<V extends object>(
  stored: V,
  held: Changed<V>,
  over = laidOver<V>,
  sent: (record: V) => unknown = (record) => record,
): V | false | undefined {
  if (isAlike(sent(over(stored, held)), sent(stored))) return stored;
  return isAlike(sent(held.opened), sent(stored)) ? false : undefined;
}
