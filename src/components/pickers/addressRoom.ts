import { mostInAddress } from '@/core/server/inAddress';
import { t } from '@/core/texts';
import { tellWhy } from '../dialogs';

/** Whether one call can ask for these stores; if not, it is said how many there may be. `regions`: a whole one would do. */
export function fitsAddress(ids: readonly string[], regions = false): boolean {
  const max = mostInAddress(ids);
  if (max === ids.length) return true;
  tellWhy(t(regions ? 'too_many_stores_for_region' : 'too_many_stores', { max }));
  return false;
}
