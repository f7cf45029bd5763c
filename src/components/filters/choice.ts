import { t, type TextKey } from '@/core/texts';
import { serverName } from '@/core/texts/serverNames';
import { limitNumber } from '@/core/texts/textWidth';
import type { Choice } from '../types';

/** "Lin, … (3)"; nothing for none. */
export const severalText = ([first, ...rest]: readonly Pick<Choice, 'name'>[]): string | undefined => {
  const name = serverName(first?.name);
  return first && (rest.length ? t('first_of', { name: limitNumber(name, 10), count: rest.length + 1 }) : name);
};
/** A filter group for several records that are chosen on a page of their own. */
export const choiceFilter = <K extends string>(
  label: TextKey,
  key: K,
  open: (chosen: readonly Choice[]) => Promise<Choice[] | undefined>,
) => ({ kind: 'choose', label, key, text: severalText, open }) as const;
