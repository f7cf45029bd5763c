// How amounts read: money with 2 decimals, prices and quantities with as many as they have, up to 8.
import { type Amount, minus, num, over, plus, thousandBitSeparator, times } from '@/core/numbers';

type Shown = Amount | null;
type Operation = 'plus' | 'sub' | 'mult' | 'divide' | 'mod';
const PLACES = 8;

const isNumber = (value: Shown): boolean => value === undefined || value === null || Number.isFinite(Number(value));
/** Grouped by thousands, with exactly so many decimals. */
const grouped = (value: Shown, decimals: number): string => thousandBitSeparator(num(value).toFixed(decimals));

export function moneyFormatter(value: Shown = 0, thousands = false): string {
  if (!isNumber(value)) return String(value);
  return thousands ? grouped(num(value).dp(2), 2) : num(value).dp(2).toString();
}
export function priceQuantityFormatter(value: Shown = 0, thousands = false): string {
  if (!isNumber(value)) return String(value);
  const shown = num(value).dp(PLACES);
  return thousands ? grouped(shown, shown.dp() ?? 0) : shown.toString();
}
const operate = (a: Amount, b: Amount, operation: Operation, decimals: number): string => {
  if (operation === 'sub') return minus(a, b, decimals);
  if (operation === 'mult') return times(a, b, decimals);
  if (operation === 'divide') return over(a, b, decimals);
  if (operation === 'mod') return num(a).mod(num(b)).dp(decimals).toString();
  return plus(a, b, decimals);
};
type Operator = (a: Amount, b: Amount, operation?: Operation, decimals?: number, thousands?: boolean) => string;
export const moneyFormatterOperator: Operator = (a, b, operation = 'plus', decimals = PLACES, thousands = false) =>
  moneyFormatter(operate(a, b, operation, decimals), thousands);
export const priceQuantityFormatterOperator: Operator = (
  a,
  b,
  operation = 'plus',
  decimals = PLACES,
  thousands = false,
) => priceQuantityFormatter(operate(a, b, operation, decimals), thousands);
export const numOperator = (a: Amount, b: Amount, operation: Operation, decimals = PLACES): string =>
  operate(a, b, operation, decimals);
/** A report's figure: grouped, with exactly so many decimals. */
export const numberToLocaleString = (value: Shown, decimals = 2): string => grouped(num(value).dp(decimals), decimals);
