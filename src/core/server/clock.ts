import { Toast } from '../overlay';
import { t } from '../texts';

const HOUR = 3_600_000;
let isWarned = false;
function warn(): void {
  if (isWarned) return;
  isWarned = true;
  Toast.warning(t('clock_is_wrong'), 5, undefined, false);
}
/** Warns the user, once, if the device's clock is hours off: documents carry its date. */
export function compareClocks(dateHeader: string | null | undefined): void {
  const serverTime = Date.parse(dateHeader ?? '');
  if (serverTime && Math.abs(Date.now() - serverTime) >= 2 * HOUR) warn();
}
/** Before this day there was no such app. */
const FIRST_DAY = Date.parse('2026-01-01');
/**
 * For a call without an answer: a scanner that has lost its date with its battery trusts no server, and would only say
 * that there is no network.
 */
export function doubtClock(): void {
  if (Date.now() < FIRST_DAY) warn();
}
