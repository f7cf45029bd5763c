import { useRef } from 'react';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import { newPart } from '@/core/texts/newPart';

/** In milliseconds: keys that follow each other more quickly come from a scanner. */
const SCANNER_PAUSE = 100;
/** No number has as many digits as a barcode. */
const CODE_LENGTH = 12;

/** How many digits a key or a scanner has added; 1 for any other text. */
function countDigits(text: string, before: string): number {
  const added = text.slice(...newPart(text, before));
  return /^\d+$/.test(added) ? added.length : 1;
}
/** Whether the text is the one before with something added to it. */
function hasGrown(text: string, before: string): boolean {
  const [from, to] = newPart(text, before);
  return to > from && to - from === text.length - before.length;
}
/** Whether the last 13 digits are those of a barcode: the last one follows from the others. */
function endsWithBarcode(text: string): boolean {
  const digits = text.replace(/\D/g, '').slice(-13).padStart(13, '0').split('').map(Number);
  return digits.reduce((sum, digit, at) => sum + digit * (at % 2 ? 3 : 1), 0) % 10 === 0;
}
/**
 * A scanner types its code where the cursor is, also into a quantity. Gives what the field held before such a code;
 * undefined: somebody types a number.
 */
export function useBeforeCode<T extends { text: string }>(): (newText: string, before: T) => T | undefined {
  /** What comes without a pause. `at`: when the device had time again after the last digit; until then there is no pause. */
  const burst = useRef<{ at: number; digits: number; text: string; former: T }>(undefined);
  return (newText, before) => {
    const { current: last } = burst;
    const isSoon = last && Date.now() - last.at < SCANNER_PAUSE;
    // A busy phone goes on from what was typed, although the field has refused some digits, or holds its limit instead.
    const reported = isSoon && hasGrown(newText, last.text) ? last.text : before.text;
    const goesOn = isSoon && newText.length > reported.length;
    const { digits, former } = goesOn ? last : { digits: 0, former: before };
    const current = { at: Infinity, digits: digits + countDigits(newText, reported), text: newText, former };
    burst.current = current;
    // A slow device needs longer to draw one digit than a scanner for all others, which wait before this timer.
    setTimeout(() => (current.at = Date.now()));
    if (current.digits < CODE_LENGTH) return undefined;
    if (!goesOn && !endsWithBarcode(newText)) return undefined; // a long number was pasted
    if (digits < CODE_LENGTH) Toast.info(t('no_barcode_here'));
    return former;
  };
}
