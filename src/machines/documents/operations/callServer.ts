// The call of an operation, and what its answer means.
import type { ApiResult, CallError } from '@/core/server/http';
import type { CallStatus } from '@/core/server/lostCall';
import { t } from '@/core/texts';
import type { Doc, Line, Operation, OperationAnswer, OperationObjection } from '../description';
import { objectionTo, stockShort } from './answers';
import { findCall } from './findCall';
import { noteAnswered } from './findNew';
import type { OperationCall, OperationRun } from './operationTypes';

export type OperationReply<D> =
  | { is: 'accepted'; answer: OperationAnswer<D> }
  /** An objection leaves the operation undone. `save`: whether the document was stored all the same. */
  | { is: 'stopped'; objection: OperationObjection<D>; save: CallStatus<OperationAnswer<D>> }
  | { is: 'refused'; failure: CallError }
  | { is: 'lost'; failure: CallError }; // no answer came, or one that doesn't tell what became of the call

export async function callServer<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  call: OperationCall<D>,
): Promise<OperationReply<D>> {
  const { kind, operation } = run;
  const response = await transmit(run, call);
  const objections = [...(operation.objections ?? []), stockShort<D, L>('stock_short', kind.lines)];
  if (response.isFail()) {
    const failure = response.fail();
    // A service that objects by an error has stored nothing.
    const objection = objectionTo(objections, { failure }, call.values);
    if (objection) return { is: 'stopped', objection, save: { is: 'notDone' } };
    return { is: failure.lost ? 'lost' : 'refused', failure };
  }
  const answer = response.success().data as OperationAnswer<D> | false | null | undefined;
  if (answer === false) return { is: 'lost', failure: {} }; // it says no: the stored document shows whether it was done
  if (!answer) return acceptEmptyAnswer(run, call);
  if (operation.creates) noteAnswered(kind, answer);
  const objection = objectionTo(objections, { answer }, call.values);
  if (!objection) return { is: 'accepted', answer };
  return { is: 'stopped', objection, save: saveStatus(operation, call.values, answer) };
}

/** A success without data counts, too. What the answer should have said is read from the stored document. */
async function acceptEmptyAnswer<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  call: OperationCall<D>,
): Promise<OperationReply<D>> {
  const { kind, operation } = run;
  const status = await findSentCall(run, call);
  const answer = status.is === 'done' ? status.answer : {};
  // Of a document that was stored before, only its new time and amount are needed: the success itself isn't doubted.
  if (!operation.creates) return { is: 'accepted', answer };
  if (status.is === 'notDone') return { is: 'lost', failure: {} }; // the list shows that there is no new document
  // "done", or "unknown", where the list can't say more: then the success counts.
  noteAnswered(kind, answer);
  return { is: 'accepted', answer };
}

/** Meanwhile the document can't be changed. */
async function transmit<D extends Doc, L extends Line>(
  { document, name, operation, host }: OperationRun<D, L>,
  call: OperationCall<D>,
): Promise<ApiResult<OperationAnswer<D>>> {
  const stopLoading = host.showLoading(t(operation.texts.loading));
  try {
    const isDocument = operation.sends === 'document';
    if (isDocument) document.setLostOperation(call); // until the answer comes
    document.setSending(name);
    if (isDocument) await document.flushDraft(); // if the phone ends the app now, the next start still knows of the call
    return await operation.call(call.sent);
  } finally {
    stopLoading();
    document.setSending(undefined);
  }
}

/** What became of the call just sent. Until that is known nothing can be changed: later changes would look stored. */
export async function findSentCall<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  call: OperationCall<D>,
): Promise<CallStatus<OperationAnswer<D>>> {
  run.document.setSending(run.name);
  return findCall<D, L>(run, call, call.values).finally(() => run.document.setSending(undefined));
}

/** Whether the answer says which version is stored now: services may leave that out, or give the time before the call. */
export const namesVersion = <D extends Doc>(doc: D, { updated_at }: OperationAnswer<D>): boolean =>
  updated_at !== undefined && updated_at !== doc.updated_at;
/**
 * After an objection: whether the document was stored all the same.
 *
 *     the document was   the answer has       it was stored
 *     new                an id                yes
 *     new                no id                no
 *     stored before      a new time           yes
 *     stored before      the old one or none  nobody can tell
 *     not sent itself    anything             no
 */
function saveStatus<D extends Doc>(
  { sends }: Operation<D>,
  doc: D,
  answer: OperationAnswer<D>,
): CallStatus<OperationAnswer<D>> {
  if (sends !== 'document') return { is: 'notDone' };
  if (doc.id) return namesVersion(doc, answer) ? { is: 'done', answer } : { is: 'unknown' };
  return answer.id ? { is: 'done', answer } : { is: 'notDone' };
}
