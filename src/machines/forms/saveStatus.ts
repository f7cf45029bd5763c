import { isAlike } from '@/core/equal';
import type { CallStatus } from '@/core/server/lostCall';
import { type Changes, mergeChanges } from './merge';

/**
 * What became of the save of a changed record, for `findAnswer`. It is done if the stored record holds all that was
 * changed here: 2.5 counts as 2.50, and a missing field as an emptied one. It isn't if that is still the record that was
 * opened. Otherwise nobody can tell, for a server may write the same in another way. `sentPartOf`: what a call sends.
 */
export function saveStatus<V extends object>(
  stored: V,
  changes: Changes<V>,
  merge = mergeChanges<V>,
  sentPartOf: (record: V) => unknown = (record) => record,
): CallStatus<V> {
  if (isAlike(sentPartOf(merge(stored, changes)), sentPartOf(stored))) return { is: 'done', answer: stored };
  return { is: isAlike(sentPartOf(changes.opened), sentPartOf(stored)) ? 'notDone' : 'unknown' };
}
