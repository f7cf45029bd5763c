import { drafts } from '@/core/drafts';
import type { Till } from './till';

/** A payment without an answer outlives the app. "record": what is needed to ask about it later. */
export function keepDoubt<B>(till: Till<B>, file: string, record: (doubt: B) => object): void {
  let kept = till.get().unanswered;
  till.subscribe(() => {
    const doubt = till.get().unanswered;
    if (doubt === kept) return;
    kept = doubt;
    if (doubt) drafts.write(file, record(doubt));
    else drafts.drop(file);
  });
}
