// Chosen records travel by their ids in the address of a call, and servers refuse long ones.
import { t } from '@/core/texts';
import { tellWhy } from '../dialogs';
import type { Choice } from '../kind';

/** Signs, as an address writes them. Many servers read 8,000 of a whole one. */
const ROOM = 7000;
/** False, and it is said how many there may be, where these are too many. `regions`: a whole region would do. */
export function fitsAddress(chosen: readonly Pick<Choice, 'id'>[], regions: boolean): boolean {
  const { length } = encodeURIComponent(chosen.map(({ id }) => id).join());
  if (length <= ROOM) return true;
  const max = Math.floor((ROOM * chosen.length) / length);
  tellWhy(t(regions ? 'too_many_stores_for_region' : 'too_many_stores', { max }));
  return false;
}
