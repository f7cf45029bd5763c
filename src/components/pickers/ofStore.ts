import { getScopeType } from '@/core/rights/permission';
import { t } from '@/core/texts';
import type { FilterGroup } from '../filters';
import type { Choice } from '../kind';
import { chooseStoreOrOwn } from './choose';

/** Whose records a list shows: one store's, or all that the staff member may see. "leaves" empties what hangs on it. */
export const ofStore = <F extends { location?: Choice }>(leaves?: Partial<F>): FilterGroup<F> => ({
  kind: 'opens',
  label: 'location',
  when: () => getScopeType() !== 'BRANCH',
  text: ({ location }) => location?.name,
  async open({ location }) {
    const all: Choice = { id: '', name: t('all_location') };
    const before = location ?? all;
    const chosen = await chooseStoreOrOwn(before, all);
    if (!chosen || chosen.id === before.id) return undefined;
    const next: { location?: Choice } = { location: chosen.id ? chosen : undefined };
    return { ...leaves, ...next } as Partial<F>;
  },
});
