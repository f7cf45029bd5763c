// How many notices wait, by type: the tab bar counts them, the message centre lists them.
import { useSyncExternalStore } from 'react';
import { processError } from '@/core/journal/report';
import { perSession } from '@/core/server/session';
import { store } from '@/core/store';
import { showErrors } from '@/components/calls';
import { getAllNewsV2, type NoticeSummary } from './api';
import { queryOf } from './notices';

export interface Summary {
  rows: readonly NoticeSummary[];
  phase: 'loading' | 'ready' | 'failed';
}
const none: Summary = { rows: [], phase: 'loading' };
let summary = none;
const watchers = new Set<() => void>();
const change = (next: Summary) => {
  summary = next;
  for (const tell of watchers) tell();
};
const watch = (tell: () => void) => {
  watchers.add(tell);
  return () => void watchers.delete(tell);
};
perSession(() => change(none));
let last = 0;
/** "quiet": nobody looks at the list, so a failure says nothing. */
export async function readSummary(quiet = false): Promise<void> {
  const { user } = store.getState();
  if (!user.staff?.staff_id) return;
  const own = ++last;
  try {
    const result = await getAllNewsV2(queryOf(user));
    if (own !== last) return;
    if (result.isSuccess())
      return change({
        rows: (result.success().data ?? []).filter(({ notice_list }) => notice_list?.length),
        phase: 'ready',
      });
    if (!quiet) showErrors(result.fail());
  } catch (error) {
    processError(error, '消息中心接口报错');
  }
  change({ ...summary, phase: 'failed' });
}
export const useSummary = (): Summary => useSyncExternalStore(watch, () => summary);
export const useUnread = (): number => useSummary().rows.reduce((sum, { unread_count }) => sum + unread_count, 0);
