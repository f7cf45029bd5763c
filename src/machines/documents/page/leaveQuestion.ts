import { usePress, whileLoading } from '@/components/calls';
import { askToKeep, confirm } from '@/components/dialogs';
import { useOpen } from '@/components/record';
import { useAppNavigation, useLeaveGuard } from '@/core/navigation';
import { mayOpen } from '@/core/rights/guards';
import { t } from '@/core/texts';
import { delay } from '@/core/wait';
import type { Doc, LeaveRule, Line } from '../description';
import { linesOf } from '../lines/lines';
import type { OpenDocument } from '../open/createOpenDocument';
import { hasChanged, howToLeave } from '../open/leave';
import type { DocumentContext } from './WithDocument';

/** Asks before changes are lost that no draft keeps. Not while the document is sent: a toast will report the result. */
export function useLeaveQuestion<D extends Doc, L extends Line>({ kind, document }: DocumentContext<D, L>): void {
  const mustAsk = ({ values, opened, isClosed, sending, isDraftOnly }: ReturnType<typeof document.get>) =>
    !isClosed && !sending && !isDraftOnly && howToLeave(kind, values, opened) === 'ask';
  useQuestion(document, {
    asks: useOpen(document, mustAsk),
    rule: kind.page.leave,
    canKeepDraft: (doc) => document.hasDraft() && Boolean(doc.id || linesOf(kind.lines, doc).length),
    /** Until today's figures have come, those of a draft look like changes. If they don't come, the draft stays. */
    async isStillChanged() {
      const { refreshing } = document.get();
      if (refreshing) await whileLoading(Promise.race([refreshing, delay(5000)]));
      return mustAsk(document.get()) && !(document.hasDraft() && document.get().refreshing);
    },
  });
}
/** Where a new document begins: asks before one with content is left. */
export function useLeaveQuestionForNew<D extends Doc, L extends Line>({ kind, document }: DocumentContext<D, L>): void {
  useQuestion(document, {
    asks: useOpen(
      document,
      ({ values, opened, isClosed, sending }) => !isClosed && !sending && !values.id && hasChanged(values, opened),
    ),
    rule: kind.form?.leave,
    canKeepDraft: (doc) => kind.draft !== undefined && linesOf(kind.lines, doc).length > 0,
  });
}

interface LeaveQuestion<D> {
  asks: boolean;
  rule?: LeaveRule;
  /** Otherwise the user can only give the document up, with its draft. */
  canKeepDraft(doc: D): boolean;
  /** Checked once more before the question. */
  isStillChanged?(): Promise<boolean>;
}
function useQuestion<D extends Doc>(
  document: OpenDocument<D>,
  { asks, rule: { question = 'do_you_giveup_edit', returnTo } = {}, canKeepDraft, isStillChanged }: LeaveQuestion<D>,
): void {
  const { openByName } = useAppNavigation();
  const [once] = usePress<true>();
  const askToLeave = async (leave: () => void) => {
    if (isStillChanged && !(await isStillChanged())) return leave();
    const choice = canKeepDraft(document.get().values)
      ? await askToKeep(t(question))
      : (await confirm([t(question)], undefined, true)) && 'drop';
    if (!choice) return;
    // If it was sent while the question was open, it can't be given up any more: a toast will report the result.
    if (choice === 'drop' && !document.get().sending) {
      document.setClosed();
      document.dropDraft();
    }
    leave();
    if (returnTo && mayOpen(returnTo)) openByName(returnTo);
  };
  // A closed document is left without a question: `asks` may still be that of the last drawing.
  useLeaveGuard(asks, (leave) => (document.get().isClosed ? leave() : void once(true, () => askToLeave(leave))));
}
