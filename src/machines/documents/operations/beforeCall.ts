// What has to be settled before an operation is sent.
import { isAlike, isEqual } from '@/core/equal';
import { isUndecided } from '@/core/server/http';
import { judgeRetry } from '@/core/server/lostCall';
import { t } from '@/core/texts';
import type { Doc, Line, Operation } from '../description';
import { isStored } from '../lines/compareLines';
import { linesOf } from '../lines/lines';
import type { LostOperation } from '../open/createOpenDocument';
import { mergeDocument } from '../open/mergeDocument';
import { findCall, isShownInDocument } from './findCall';
import { finishFound } from './finish';
import { effectOf, operationOf, type OperationRun } from './operationTypes';

/** The document's lost operation, if this one would repeat it. */
function findEarlierCall<D extends Doc, L extends Line>({
  kind,
  document,
  operation,
}: OperationRun<D, L>): LostOperation<D> | undefined {
  const { values, lostOperation } = document.get();
  if (!lostOperation) return undefined;
  // After an objection, an audit may go on under another name: it is the same call.
  if (values.id || isShownInDocument(operation))
    return kind.operations[lostOperation.operation]?.call === operation.call ? lostOperation : undefined;
  // For a new document, both "save" and "save and audit" would repeat it. If none of the goods that were sent is left,
  // it has become another document.
  const sentIds = new Set(linesOf(kind.lines, lostOperation.sent).map((line) => line.product_variant_id));
  return linesOf(kind.lines, values).some((line) => sentIds.has(line.product_variant_id)) ? lostOperation : undefined;
}
type EarlierCall =
  | 'none'
  | 'settled' // the next call makes no second document, or the user wants one
  | 'unknown' // nobody can tell what became of it
  | 'suffices'; // nothing is left to send, or the user doesn't want it twice
export async function settleEarlierCall<D extends Doc, L extends Line>(run: OperationRun<D, L>): Promise<EarlierCall> {
  const { document, operation, host } = run;
  const call = findEarlierCall(run);
  if (!call) return 'none';
  const status = await findCall(run, call, document.get().values);
  const { values, lostOperation } = document.get();
  const isSameCall = lostOperation?.sentAt === call.sentAt; // not if another tab has stored the document meanwhile
  const isUnchanged = isSameCall && isEqual(lostOperation.values, values); // not if more was typed meanwhile
  const isChanged = operation.sends === 'document' && !isUnchanged;
  const retry = judgeRetry({ status, isChanged, addsRecord: !isShownInDocument(operation) });
  switch (retry.is) {
    case 'needless':
      // The log and the result page are about this press, not about the earlier one.
      finishFound(run, { ...call, values, sentAt: Date.now() }, retry.answer);
      return 'suffices';
    case 'duplicate': {
      // Asked before the checks: unless the user wants a second document, there is nothing to check.
      const sendsAgain = await host.ask({ lines: [t('record_is_saved')], confirm: 'send_again', isDestructive: true });
      return sendsAgain ? 'settled' : 'suffices';
    }
    case 'maybeDuplicate':
      return 'unknown'; // `agreesToRepeat` asks when the checks have passed
    case 'safe':
      // The lost save has changed the time of the document: `mergesLatest` would take that for a colleague's save.
      if (status.is === 'done' && effectOf(operation) === 'save') {
        const { updated_at } = status.answer;
        document.change((current) => ({ ...current, updated_at }));
      }
      return 'settled';
  }
}

export async function passesChecks<D extends Doc, L extends Line>(run: OperationRun<D, L>): Promise<boolean> {
  const { kind, document, operation, host } = run;
  const { refreshing } = document.get();
  if (refreshing && operation.sends === 'document') await refreshing.finally(host.showLoading(t('loading')));
  const context = { forAudit: operation.checks === 'audit', user: host.user };
  for (const check of operation.checks ? (kind.page?.checks ?? []) : []) {
    const complaint = check(document.get().values, context);
    if (complaint) {
      host.showComplaint(complaint);
      return false;
    }
  }
  return true;
}

export async function prepares<D extends Doc, L extends Line>(run: OperationRun<D, L>): Promise<boolean> {
  const { document, operation, host } = run;
  if (!operation.prepare) return true;
  const preparation = await operation.prepare(document.get().values, host.user);
  if (!preparation) return false;
  const { applyTo, stopText } = preparation;
  // What is only sent along with the id isn't an edit of the document, so it doesn't go into the draft.
  if (operation.sends === 'document') document.change(applyTo);
  else document.changeSilently(applyTo);
  if (stopText) host.showComplaint({ text: stopText, seconds: 3 });
  return !stopText;
}

/** The warning before a new document is sent again: without an idempotency key the server would make a second one. */
export const repeatWarning = <D extends Doc>(operation: Operation<D>): string[] => [
  effectOf(operation) === 'audit' ? t('document_may_be_done', { step: t(operation.label) }) : t('record_may_be_saved'),
  t('look_in_list_first'),
];
/** Warns if nobody can tell whether an earlier call has made this new document already. */
export async function agreesToRepeat<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  earlierStatus: EarlierCall,
): Promise<boolean> {
  const { kind, operation, host } = run;
  if (earlierStatus === 'settled' || isShownInDocument(operation)) return true;
  const call = findEarlierCall(run); // also if there was none before: another tab may have sent the document since
  if (!call) return true;
  const lines = repeatWarning(operationOf(kind, call.operation));
  return host.ask({ lines, confirm: 'send_again', isDestructive: true });
}

/** The operation's own question, such as "Void this document?". */
export async function agreesToOperation<D extends Doc, L extends Line>({
  document,
  operation,
  host,
}: OperationRun<D, L>): Promise<boolean> {
  const { values, opened, lostOperation } = document.get();
  const question = await operation.question?.(values, host.user, lostOperation !== undefined);
  if (!question) return operation.confirm?.(values, host.user) ?? true;
  // The server copies the stored document, without what was changed here since.
  const leavesOutChanges = operation.creates && operation.sends === 'id' && !isEqual(values, opened);
  return host.ask(leavesOutChanges ? { ...question, lines: [...question.lines, t('unsaved_stays_out')] } : question);
}

/**
 * Merges in what a colleague has stored since the document was read. Where both have changed the same, the user decides
 * whether to replace it.
 */
export async function mergesLatest<D extends Doc, L extends Line>(run: OperationRun<D, L>): Promise<boolean> {
  const { kind, document, operation, host } = run;
  const { values, lostOperation } = document.get();
  const { id, updated_at, state_code = 10 } = values;
  const canCompare = updated_at || lostOperation; // otherwise nothing tells the versions apart
  if (operation.sends !== 'document' || !id || !canCompare) return true;
  const response = await kind.read(id).finally(host.showLoading(t(operation.texts.loading)));
  if (isUndecided(response)) {
    const { sessionEnded, errors } = response.fail();
    if (!sessionEnded) host.showMessage(errors);
    return false;
  }
  if (response.isFail()) return true; // the call itself will say why
  const latest = response.success().data;
  if ((latest.updated_at ?? updated_at) === updated_at) return true;
  if ((latest.state_code ?? state_code) !== state_code) {
    host.showMessage([t('document_moved_on'), t('open_for_latest')].join('\n'));
    return false;
  }
  const current = document.get(); // more may have been typed meanwhile
  const { stored, ifMineWins, needsChoice, conflicts } = mergeDocument(kind, latest, current);
  if (needsChoice && !current.lostOperation && isAlike(current.values, current.opened)) {
    // Nothing was changed here, so there is nothing to decide: the user reads the colleague's version first.
    host.showMessage([t('changed_among_them', { orders: latest.order_no ?? '' }), t('open_for_latest')].join('\n'));
    return false;
  }
  const lines = [t('colleague_was_here'), ...conflicts, t('open_for_latest')];
  if (needsChoice && !(await host.ask({ lines, confirm: 'overwrite', isDestructive: true }))) return false;
  document.setStored(stored);
  document.change(() => ifMineWins);
  if (operation.checks !== 'audit' || isStored(kind, current.values, ifMineWins)) return true;
  host.showMessage(t('colleague_joined')); // nobody approves what he hasn't seen
  return false;
}
