import { t } from '@/core/texts';
import type { TagProps } from './Tag';

const kinds = {
  headquarters: ['headquaters', 'blue'],
  region: ['region', 'green'],
  store: ['location', 'orange'],
} as const;
/** What a place is, wherever it can be chosen. */
export function placeTag(kind: keyof typeof kinds): TagProps {
  const [text, tone] = kinds[kind];
  return { text: t(text), tone };
}
