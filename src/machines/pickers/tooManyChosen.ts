import { showObjection } from '@/components/dialogs';
import { maxIdsInAddress } from '@/core/server/urlLength';
import { t } from '@/core/texts';

/** What to choose instead of more stores than a call can name: none, which means all, or a region, which counts as one. */
const INSTEAD = { none: 'too_many_stores_for_none', region: 'too_many_stores_for_region' } as const;
/** Whether one call can ask for these stores; if not, the user reads how many there may be, and what to choose instead. */
export function fitsAddress(ids: readonly string[], instead?: keyof typeof INSTEAD): boolean {
  const max = maxIdsInAddress(ids);
  if (max === ids.length) return true;
  showObjection(t(instead ? INSTEAD[instead] : 'too_many_stores', { max }));
  return false;
}
/** The same for suppliers and people, for which there is nothing to choose instead. */
export function fitsCall(ids: readonly string[]): boolean {
  const max = maxIdsInAddress(ids);
  if (max < ids.length) showObjection(t('max_select_count', { max }));
  return max === ids.length;
}
