// What must not be done twice is looked for on the server when no answer comes, and again before it is sent once more: see
// core/server/lostCall.ts, which documents (machines/documents/operations) and payments (machines/selling/till.ts) use, too.
// A call is done
// - when its answer is a success, also without data: most services have nothing more to say. A bare "false" counts as a
//   lost answer
// - when its answer got lost, and `findAnswer` finds that it was carried out
// Where the answer must have content, `emptyIsLost` (core/server/http.ts) makes an empty success a lost answer.
import { formatDate, recordedSince } from '@/core/dates/dates';
import { draftFileName, drafts } from '@/core/drafts';
import { isEqual } from '@/core/equal';
import { processError, toviLog } from '@/core/logging/logger';
import { type OperationLogRecord, systemLog } from '@/core/logging/systemLog';
import { Modal, Toast } from '@/core/overlay';
import { type ApiResult, type CallError, callErrorOf } from '@/core/server/http';
import { type CallStatus, judgeRetry, mayArrive, type Retry } from '@/core/server/lostCall';
import { watchSession } from '@/core/server/session';
import { t, type TextKey } from '@/core/texts';
import { getUuid } from '@/core/uuid';
import { showErrors, whileLoading } from '.';
import { confirm } from '../dialogs';

/** An action on a record of the server that must be done only once: to accept an order, refund money, save a supplier. */
export interface Step<T> {
  /** Which record, whatever shows it: two steps on one record never run at once. */
  recordKey: string;
  name: string;
  loadingText?: TextKey;
  /**
   * The key stays the same until an answer comes: so the server can tell a repeated call from a new one. Undefined:
   * nothing was done, and no message is needed.
   */
  call(idempotencyKey: string): Promise<ApiResult<T> | undefined>;
  /** Reads whether the step is done, and what the lost answer would have said. Absent: nobody can tell. */
  findAnswer?(): Promise<CallStatus<T>>;
  /**
   * For a step that adds a record: the record as it is now. The user is asked before it is sent a second time, unless
   * the first one was looked for, and isn't there.
   */
  creates?(): object;
  /** What that question says: the record of an earlier call is there, or it may be. Absent: the usual texts. */
  duplicateTexts?: readonly [isThere: TextKey, mayBe: TextKey];
  /**
   * Together with `creates`, for money or what is worth money. "everyTime": the service moves it again with each call.
   * So "it isn't done" proves nothing as long as a call without an answer may still arrive, also after the app was
   * closed. "oncePerKey": the service recognises a repeated call by its key, so only a changed one moves money again.
   */
  movesMoney?: 'everyTime' | 'oncePerKey';
  /** An earlier call has arrived: takes its part out of the new one, and the user checks the rest. False: it can't. */
  leaveOut?(created: object): boolean;
  /** A call from before a restart that got no answer. */
  earlier?: LostCall<T>;
  /** For the merchant's log and for the app log. */
  operationLog?(answer: T): OperationLogRecord | undefined;
  appLog?: string;
  onDone?(answer: T): void;
  /** How the user is told of a refusal; absent: in a toast. */
  onRefused?(refusal: CallError): void;
  /** Title of a crash report. */
  crashTitle: string;
}
export type Outcome =
  | 'done'
  | 'refused'
  | 'undecided' // no answer came, the user won't send it twice, or the session has ended
  | 'busy'; // another step on the same record is at work

/**
 * A call without an answer. Where money moves every time, an earlier call with another amount may still arrive, too. For
 * example, 100 is sent at 9:00 and gets no answer. Then 200 is sent at 9:01:
 *
 * | the 200              | remembered is           | sentAt | pendingSince | othersPendingSince |
 * | -------------------- | ----------------------- | ------ | ------------ | ------------------ |
 * | gets no answer       | the 200                 | 9:01   | 9:01         | 9:00               |
 * | fails on the server  | the 200: it may be done | 9:01   | 9:00         | 9:00               |
 * | is refused or unsent | the 100, as before      | 9:00   | 9:00         |                    |
 * | is done              | the 100, by its time    | 9:00   | 9:00         |                    |
 */
export interface LostCall<T> {
  idempotencyKey: string;
  /** For a new record: how it was sent, and how to find it. Unknown if the phone has stored only the times. */
  created?: object;
  find?: Step<T>['findAnswer'];
  /** If that is too long ago, the search can't find it: see `isLongAgo`. */
  sentAt?: number;
  /** When the last call was sent that may still arrive: this one, or an earlier one if the server has answered this. */
  pendingSince?: number;
  /** The same, only for earlier calls with another amount: they may arrive even if this one is found. */
  othersPendingSince?: number;
}

/** Asks whether to send something that the server may have already, so that it would be there twice. */
export const maySendAgain = (texts: readonly string[]): Promise<boolean> => confirm(texts, t('send_again'), true);

const running = new Set<string>();
/**
 * For what must not be done twice: takes the step once, from whichever screen, and tells the user what became of it,
 * also when the answer got lost. What may be repeated without harm uses `useCall`.
 */
export async function runStep<T>(step: Step<T>): Promise<Outcome> {
  if (running.has(step.recordKey)) return 'busy';
  running.add(step.recordKey);
  try {
    return await attempt(step);
  } catch (error) {
    processError(error, step.crashTitle);
    Toast.fail(t('loading_fail'));
    return 'refused';
  } finally {
    running.delete(step.recordKey);
  }
}

/** One press of the button. */
interface Press<T> {
  step: Step<T>;
  startedAt: number;
  /** The session has ended: nobody is asked any more, and nothing sent. */
  isOver(): boolean;
}
async function attempt<T>(step: Step<T>): Promise<Outcome> {
  const press: Press<T> = { step, startedAt: Date.now(), isOver: watchSession() };

  // An earlier call without an answer may have been carried out.
  const earlier = await recall(step);
  const { status, isChanged } = await findCall(step, earlier);
  const retry = judgeRetry({ status, isChanged, addsRecord: step.creates !== undefined });
  if (retry.is === 'needless') return finish(press, retry.answer, earlier);
  if (press.isOver()) return 'undecided';
  if (!(await maySend(step, retry, earlier)) || press.isOver()) return 'undecided'; // it may end during the question

  // The last of the earlier calls that may still arrive. If the remembered one is done, only those before it may.
  const earlierPendingSince = status.is === 'done' ? earlier?.othersPendingSince : earlier?.pendingSince;
  const call = nextCall(step, earlier, earlierPendingSince);
  remember(step, call); // until its answer comes, also when the call breaks off
  const response = await whileWaiting(step, async () => {
    // If the phone ends the app now, the next start still knows of the call.
    if (step.movesMoney === 'everyTime') await drafts.flush();
    return step.call(call.idempotencyKey);
  });
  const reply = readReply(response);
  switch (reply.is) {
    case 'done':
      return finish(press, reply.answer, call);
    case 'notSent':
      return endWithoutEffect(press, earlier);
    case 'refused':
      return endWithoutEffect(press, earlier, reply.refusal);
    case 'lost':
      call.created = step.creates?.(); // by now its pictures have their ids
      if (reply.refusal.serverFailed) {
        // The server has answered this one (in the example of `LostCall`, the 200), so only an earlier one (the 100) may
        // still arrive.
        call.pendingSince = earlierPendingSince;
        remember(step, call);
      }
      return endWithoutAnswer(press, call, reply.refusal);
  }
}
/** The work begins after the loading sign is shown: the sign would replace a message that the work shows at once. */
const whileWaiting = <T, R>({ loadingText = 'request_loading' }: Step<T>, work: () => Promise<R>): Promise<R> =>
  whileLoading(Promise.resolve().then(work), t(loadingText));

function nextCall<T>(
  step: Step<T>,
  earlier: LostCall<T> | undefined,
  earlierPendingSince: number | undefined,
): LostCall<T> {
  const isSame = earlier && isEqual(earlier.created, step.creates?.());
  const othersPendingSince = isSame ? earlier.othersPendingSince : earlierPendingSince;
  const sentAt = Date.now();
  return {
    // Under the old key the server would take a changed call for one that it has answered already.
    idempotencyKey: isSame ? earlier.idempotencyKey : getUuid(),
    find: step.findAnswer,
    sentAt,
    pendingSince: sentAt,
    ...(step.movesMoney === 'everyTime' && { othersPendingSince }),
  };
}

type Reply<T> =
  | { is: 'done'; answer: T }
  | { is: 'notSent' } // no message is needed
  | { is: 'refused'; refusal: CallError }
  | { is: 'lost'; refusal: CallError }; // no answer came, or the server failed in the middle: it may be done all the same
function readReply<T>(response: ApiResult<T> | undefined): Reply<T> {
  if (!response) return { is: 'notSent' };
  const refusal = callErrorOf(response);
  if (!refusal) return { is: 'done', answer: response.success().data };
  return { is: refusal.lost ? 'lost' : 'refused', refusal };
}

/**
 * This call was refused, or not sent. An earlier one may have been carried out all the same, and the refusal may say just
 * that: then the step is done.
 */
async function endWithoutEffect<T>(
  press: Press<T>,
  earlier: LostCall<T> | undefined,
  refusal?: CallError,
): Promise<Outcome> {
  const { step } = press;
  remember(step, earlier);
  if (press.isOver()) return 'undecided';
  if (earlier) {
    const { status, isChanged, isPending } = await findCall(step, earlier);
    if (status.is === 'done' && !isChanged) return finish(press, status.answer, earlier);
    // The earlier call is only forgotten if it is certain that it wasn't carried out.
    const wasSearchedAsSent = !step.creates || earlier.created !== undefined; // and not as the record is now
    const isKeyFree = !step.movesMoney || !isPending; // otherwise the service must know the next try by it
    const mayForget = status.is === 'notDone' && wasSearchedAsSent && isKeyFree;
    if (mayForget) remember(step, undefined);
  }
  if (refusal) (step.onRefused ?? showErrors)(refusal);
  return lostCalls.has(keyOf(step)) ? 'undecided' : 'refused';
}
/** The call just sent got no answer, or the server has failed. */
async function endWithoutAnswer<T>(press: Press<T>, call: LostCall<T>, refusal: CallError): Promise<Outcome> {
  const { step } = press;
  if (press.isOver()) return 'undecided';
  const { status, isChanged } = await findCall(step, call);
  if (status.is === 'done' && !isChanged) return finish(press, status.answer, call);
  // Other steps can be tried again without harm, and the usual text says so.
  const unknownText = (step.movesMoney === 'everyTime' && step.duplicateTexts?.[1]) || 'step_unknown';
  if (refusal.serverFailed) (step.onRefused ?? showErrors)(refusal);
  else Modal.alert(t('tip'), t(status.is === 'notDone' ? 'step_not_done' : unknownText), [{ text: t('i_see') }]);
  return 'undecided';
}

interface FoundCall<T> {
  status: CallStatus<T>;
  /** The record was changed since the call. */
  isChanged: boolean;
  /** When the search began, the call could still arrive. */
  isPending: boolean;
}
async function findCall<T>(step: Step<T>, call: LostCall<T> | undefined): Promise<FoundCall<T>> {
  if (!call) return { status: { is: 'notDone' }, isChanged: false, isPending: false };
  const isPending = mayArrive(call.pendingSince);
  // A new record is looked for as it was sent or, if that is unknown, as it is now.
  const findAnswer = call.created ? call.find : step.findAnswer;
  const found: CallStatus<T> = findAnswer ? await whileWaiting(step, findAnswer) : { is: 'unknown' };
  // After a restart it is unknown how a new record was sent. It counts as changed then: if one is found, the user is asked.
  const isChanged = !isEqual(call.created, step.creates?.());
  // "It isn't there" is no proof if money might move twice.
  const isUnproven = found.is === 'notDone' && mayMoveTwice(step, { isPending, isChanged, sentAt: call.sentAt });
  return { status: isUnproven ? { is: 'unknown' } : found, isChanged, isPending };
}
/** Whether money may move with a lost call that wasn't found, and once more with the next one. */
function mayMoveTwice<T>(
  { movesMoney }: Step<T>,
  { isPending, isChanged, sentAt }: { isPending: boolean; isChanged: boolean; sentAt?: number },
): boolean {
  switch (movesMoney) {
    case undefined:
      return false;
    case 'oncePerKey':
      return isPending && isChanged; // a changed call gets a key of its own
    case 'everyTime':
      return isPending || isLongAgo(sentAt);
  }
}
/** Money is looked for in the records of `recordedSince`: what was sent on an earlier day isn't found there. */
const isLongAgo = (sentAt?: number): boolean => sentAt !== undefined && formatDate(new Date(sentAt)) < recordedSince();

/** Whether to send the next call: the user decides if the record might be there twice then. */
async function maySend<T>(step: Step<T>, retry: Retry<T>, earlier: LostCall<T> | undefined): Promise<boolean> {
  const [isThere, ...mayBe] =
    step.duplicateTexts ?? (['record_is_saved', 'record_may_be_saved', 'look_in_list_first'] as const);
  const ask = (texts: readonly TextKey[]) => maySendAgain(texts.map((text) => t(text)));
  switch (retry.is) {
    case 'maybeDuplicate':
      return ask(mayBe);
    case 'duplicate':
      if (earlier?.created && step.leaveOut?.(earlier.created)) {
        remember(step, undefined);
        return false;
      }
      return ask(mayArrive(earlier?.othersPendingSince) ? mayBe : [isThere]); // a call before that one may arrive, too
    case 'needless':
    case 'safe':
      return true;
  }
}

function finish<T>({ step, startedAt }: Press<T>, answer: T, call: LostCall<T> | undefined): 'done' {
  // A call with another amount may still arrive. As after a restart, only its time is known. The key isn't its own, but is
  // never sent again: without `created`, the next call counts as changed, and gets a new key.
  const sentAt = call?.othersPendingSince;
  const otherCall = call && { idempotencyKey: call.idempotencyKey, sentAt, pendingSince: sentAt };
  remember(step, mayArrive(sentAt) ? otherCall : undefined);
  // The step is done, even if the answer lacks something that the log or `onDone` reads.
  const safely = (work: () => void): void => {
    try {
      work();
    } catch (error) {
      processError(error, step.crashTitle);
    }
  };
  safely(() => {
    const data = step.operationLog?.(answer);
    if (data) systemLog({ data, startOperateConsumeTime: startedAt });
  });
  if (step.appLog) toviLog(step.appLog);
  safely(() => step.onDone?.(answer));
  return 'done';
}

/** They outlive the screens: a user who comes back to a record is still warned. */
const lostCalls = new Map<string, LostCall<unknown>>();
const keyOf = ({ recordKey, name }: Pick<Step<unknown>, 'recordKey' | 'name'>) => `${recordKey} ${name}`;
/** Where the service would move money twice, the phone remembers the call, too: the app may be closed meanwhile. */
const fileOf = <T>(step: Step<T>) =>
  step.movesMoney === 'everyTime' ? draftFileName('TOVI_APP_MONEY_ORDER', keyOf(step), '') : undefined;
type StoredCall = { mark: string; at?: number } & Pick<LostCall<unknown>, 'sentAt'>;
async function recall<T>(step: Step<T>): Promise<LostCall<T> | undefined> {
  const key = keyOf(step);
  if (!lostCalls.has(key)) {
    const file = fileOf(step);
    const storedCall = file && (await drafts.read<StoredCall>(file));
    const earlier = storedCall
      ? { idempotencyKey: storedCall.mark, sentAt: storedCall.sentAt, pendingSince: storedCall.at }
      : step.earlier;
    if (earlier) lostCalls.set(key, earlier);
  }
  return lostCalls.get(key) as LostCall<T> | undefined;
}
function remember<T>(step: Step<T>, call: LostCall<T> | undefined): void {
  const file = fileOf(step);
  if (call) {
    lostCalls.set(keyOf(step), call);
    if (file) {
      const storedCall: StoredCall = { mark: call.idempotencyKey, at: call.pendingSince, sentAt: call.sentAt };
      drafts.write(file, storedCall);
    }
  } else {
    lostCalls.delete(keyOf(step));
    if (file) drafts.drop(file);
  }
}
