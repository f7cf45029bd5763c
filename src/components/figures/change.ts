import { type Amount, num } from '@/core/numbers';
import { moneyText } from './numberHandler';

export interface Trend {
  text: string;
  tone: 'good' | 'bad' | 'same';
}
/** A figure against the one before, in percent: "+12.50%"; "-" where nothing has changed, or nobody knows. */
export function changeOf(percent: Amount): Trend {
  const rate = num(percent).dp(2);
  if (rate.isZero()) return { text: '-', tone: 'same' };
  return rate.isNegative()
    ? { text: `${moneyText(rate)}%`, tone: 'bad' }
    : { text: `+${moneyText(rate)}%`, tone: 'good' };
}
