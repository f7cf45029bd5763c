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
/** Before this day there was no such app. */
const FIRST_DAY = Date.parse('2026-01-01');
/** False: the phone has lost its date with its battery, as scanners do, and gets it back with the network. */
export const isDateKnown = (at = Date.now()): boolean => at >= FIRST_DAY;
/** Why a call got no answer: a phone without its date trusts no server. */
export const whyNoAnswer = (): string => t(isDateKnown() ? 'network_available_error' : 'clock_is_wrong');
