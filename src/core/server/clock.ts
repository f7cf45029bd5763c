import { Toast } from '../overlay';
import { t } from '../texts';

const HOUR = 3_600_000;
let isWarned = false;
/** Warns the user, once, if the device's clock is hours off: documents carry its date. */
export function compareClocks(dateHeader: string | null | undefined): void {
  const serverTime = Date.parse(dateHeader ?? '');
  if (isWarned || !serverTime || Math.abs(Date.now() - serverTime) < 2 * HOUR) return;
  isWarned = true;
  Toast.warning(t('clock_is_wrong'), 5, undefined, false);
}
