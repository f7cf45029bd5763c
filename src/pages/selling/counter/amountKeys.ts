import { type Amount, bignumberToString, isZero, num } from '@/core/numbers';

/** A value that is no number never has too many. */
const isDecimalOverflow = (value: Amount, decimals = 2): boolean => (num(value).dp() ?? 0) > decimals;
interface Key {
  /** The key pressed. */
  inputVal: string;
  oldValue?: string;
  clearSign?: string;
  deleteSigin?: string;
  /** The most decimals. */
  decimal?: number;
}
/** An amount after one more key; undefined: the key changes nothing. */
export function keyborderNumberChange({
  inputVal,
  oldValue = '',
  clearSign = 'C',
  deleteSigin = 'back',
  decimal = 3,
}: Key): string | undefined {
  const isDelete = inputVal === deleteSigin;
  if (inputVal === clearSign) return '0';
  if (oldValue === '0.' && inputVal === '0') return '0.0';
  if (inputVal === '0' && oldValue.includes('0') && isZero(oldValue)) return undefined;
  const [, places] = oldValue.split('.');
  if (places !== undefined && !isDelete && (inputVal === '.' || places.length >= decimal)) return undefined;
  const next = isDelete ? oldValue.slice(0, -1) : oldValue + (inputVal === '.' && !oldValue ? '0.' : inputVal);
  const amount = next.includes('.') ? next : bignumberToString(next);
  return isDecimalOverflow(amount, decimal) ? undefined : amount;
}
