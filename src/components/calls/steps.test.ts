import { draftFileName, drafts } from '@/core/drafts';
import { Modal, Portal, readLayers, Toast } from '@/core/overlay';
import { badLine, failed, lost } from '@/core/server/badLine';
import { type ApiResult, fail, failUnsent, success } from '@/core/server/http';
import { type CallStatus, doneIf } from '@/core/server/lostCall';
import { nextSession } from '@/core/server/session';
import { store } from '@/core/store';
import { login, nobody } from '@/core/store/user';
import { t } from '@/core/texts';
import { getUuid } from '@/core/uuid';
import { files } from '@/platform/files';
import { confirm } from '../dialogs';
import { type Outcome, runStep, type Step } from './steps';

jest.mock('@/core/logging/systemLog', () => ({ systemLog: jest.fn() }));
jest.mock('../dialogs', () => ({ confirm: jest.fn() }));
const ok = success<unknown>({ data: true });
const refused = fail({ errors: 'no' });

/** What happens to a call: whether the server does the step, and which answer comes back. */
const fates = {
  ...badLine,
  'is refused': { isDone: false, answer: refused },
  'answers without data': { isDone: false, answer: success<unknown>({ data: undefined }) },
  'answers "false"': { isDone: false, answer: success<unknown>({ data: false }) },
} satisfies Record<string, { isDone: boolean; answer: ApiResult<unknown> }>;
type Fate = keyof typeof fates;
/** A server that would do the step each time it is asked. */
function stepServer(calls: readonly Fate[], { isReadable = true } = {}) {
  let doneCount = 0;
  const keys: string[] = [];
  const step: Step<unknown> = {
    recordKey: `order ${Math.random()}`,
    name: 'call a rider',
    crashTitle: '',
    async call(idempotencyKey) {
      const { isDone, answer } = fates[calls[keys.push(idempotencyKey) - 1] ?? 'works'];
      if (isDone) doneCount += 1;
      return answer;
    },
    findAnswer: async () => doneIf(isReadable ? doneCount > 0 : undefined),
  };
  return { step, keys, doneCount: () => doneCount };
}
test.each<{ calls: Fate[]; isReadable?: boolean; presses: Outcome[]; doneCount: number }>([
  { calls: ['works'], presses: ['done'], doneCount: 1 },
  { calls: ['call is lost', 'works'], presses: ['undecided', 'done'], doneCount: 1 },
  { calls: ['answer is lost'], presses: ['done'], doneCount: 1 },
  { calls: ['is refused', 'works'], presses: ['refused', 'done'], doneCount: 1 },
  { calls: ['call is lost', 'is refused'], presses: ['undecided', 'refused'], doneCount: 0 },
  { calls: ['call is lost'], isReadable: false, presses: ['undecided'], doneCount: 0 },
  { calls: ['fails after the work'], presses: ['done'], doneCount: 1 },
  { calls: ['fails before the work', 'works'], presses: ['undecided', 'done'], doneCount: 1 },
  { calls: ['answers without data'], presses: ['done'], doneCount: 0 }, // although the server doesn't show it yet
  { calls: ['answers "false"', 'works'], presses: ['undecided', 'done'], doneCount: 1 },
])('a step is done no more than once: %j', async ({ calls, isReadable, presses, doneCount }) => {
  const server = stepServer(calls, { isReadable });
  for (const outcome of presses) expect(await runStep(server.step)).toBe(outcome);
  expect(server.doneCount()).toBe(doneCount);
});
test('the message of a failing server is shown, and no other one', async () => {
  const messages: unknown[] = [];
  const { step } = stepServer(['fails before the work']);
  await runStep({ ...step, onRefused: ({ errors }) => void messages.push(errors) });
  expect(messages).toEqual(['busy']);
});
test('what the call tells the user at once stays on screen', async () => {
  const { step } = stepServer([]);
  const call = async () => void Toast.warning('the printer is connected');
  expect(await runStep({ ...step, call })).toBe('refused');
  expect(readLayers().at(-1)?.toast?.text).toBe('the printer is connected');
});
test('a step whose data could not be read has sent nothing, so no answer is lost', async () => {
  const { step } = stepServer([]);
  expect(await runStep({ ...step, call: async () => failUnsent(lost) })).toBe('refused');
});
test('a step stays done, even if its answer lacks what the log reads', async () => {
  const { step } = stepServer([]);
  const log = () => {
    throw new Error('no id');
  };
  expect(await runStep({ ...step, operationLog: log })).toBe('done');
});
test('a second press, from whichever screen, sends nothing; a call without an answer keeps its idempotency key', async () => {
  const { step, keys, doneCount } = stepServer(['call is lost']);
  const outcomes = await Promise.all([runStep(step), runStep({ ...step, name: 'cancel' })]);
  expect(outcomes).toEqual(['undecided', 'busy']);
  await runStep(step);
  expect(keys).toEqual([keys[0], keys[0]]);
  expect(doneCount()).toBe(1);
});

test('after a session has ended, the next user is not asked about its calls, and sends nothing', async () => {
  const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(true);
  const { step, doneCount } = stepServer(['call is lost']);
  let findMeanwhile = (): void => undefined;
  const findAnswer = async (): Promise<CallStatus<unknown>> => (findMeanwhile(), { is: 'unknown' });
  const creating = { ...step, creates: () => ({}), findAnswer };
  await runStep(creating);
  for (const { key } of readLayers()) Portal.remove(key);
  findMeanwhile = nextSession;
  expect(await runStep(creating)).toBe('undecided');
  expect([confirmMock.mock.calls, readLayers(), doneCount()]).toEqual([[], [], 0]);
});
test('money is not sent when the session ends while the file of an earlier call is read', async () => {
  const { step, keys } = stepServer([]);
  const outcome = runStep({ ...step, movesMoney: 'everyTime' });
  nextSession();
  expect([await outcome, keys]).toEqual(['undecided', []]);
});

const missing = async () => doneIf(false);
describe('a new record, whose answer was lost', () => {
  const supplier = { name: '青山', phone: '' };
  interface SecondPress {
    record: object;
    /** What the search for the first call finds by then. Undefined: nobody can tell. */
    isFound: boolean | undefined;
    /** The user wants it sent again. */
    agrees?: boolean;
    answer?: ApiResult<unknown>;
  }
  /** The second time perhaps on a page of its own. */
  const pressTwice = async ({ record: second, isFound, agrees = false, answer: secondAnswer = ok }: SecondPress) => {
    const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(agrees);
    const keys: string[] = [];
    const recordKey = `new supplier ${Math.random()}`;
    const press = (record: object, findAnswer: Step<unknown>['findAnswer'], answer: ApiResult<unknown>) =>
      runStep({
        recordKey,
        name: 'save',
        crashTitle: '',
        creates: () => record,
        findAnswer,
        call: async (idempotencyKey) => (keys.push(idempotencyKey), answer),
      });
    let isThere: boolean | undefined;
    await press(supplier, async () => doneIf(isThere), lost);
    isThere = isFound;
    const outcome = await press(second, missing, secondAnswer);
    return {
      outcome,
      calls: keys.length,
      questions: confirmMock.mock.calls.length,
      keys: new Set(keys).size,
    };
  };
  const corrected = { name: '白水' };
  test.each<{ title: string; press: SecondPress; expected: Awaited<ReturnType<typeof pressTwice>> }>([
    {
      title: 'is there: pressed again it is done',
      press: { record: supplier, isFound: true },
      expected: { outcome: 'done', calls: 1, questions: 0, keys: 1 },
    },
    {
      title: 'is there, but was changed since: nothing is sent unasked',
      press: { record: { ...supplier, phone: '1' }, isFound: true },
      expected: { outcome: 'undecided', calls: 1, questions: 1, keys: 1 },
    },
    {
      title: 'never arrived: it is sent again',
      press: { record: supplier, isFound: false },
      expected: { outcome: 'done', calls: 2, questions: 0, keys: 1 },
    },
    {
      title: 'may be there: nothing is sent unasked',
      press: { record: supplier, isFound: undefined },
      expected: { outcome: 'undecided', calls: 1, questions: 1, keys: 1 },
    },
    {
      title: 'is sent again when the user says so; another record gets another key',
      press: { record: corrected, isFound: undefined, agrees: true },
      expected: { outcome: 'done', calls: 2, questions: 1, keys: 2 },
    },
    {
      title: 'never arrived: once it was corrected and refused, nothing is open any more',
      press: { record: corrected, isFound: false, answer: refused },
      expected: { outcome: 'refused', calls: 2, questions: 0, keys: 2 },
    },
  ])('$title', async ({ press, expected }) => expect(await pressTwice(press)).toEqual(expected));
});

/** The app is closed, and opened again for another store: only what the phone keeps is left. */
function reopened(): typeof runStep {
  store.dispatch(login({ ...nobody, branch: { id: getUuid(), name: '' } }));
  const keptDrafts = jest.requireActual<object>('@/core/drafts');
  let runStepAgain = runStep;
  jest.isolateModules(() => {
    jest.doMock('@/core/drafts', () => keptDrafts);
    jest.doMock('../dialogs', () => ({ confirm }));
    runStepAgain = jest.requireActual<{ runStep: typeof runStep }>('./steps').runStep;
  });
  return runStepAgain;
}
describe.each([
  ['is sent again', () => runStep],
  ['is sent again for another store after the app was closed', reopened],
])('money whose answer was lost %s', (name, reopen) => {
  afterEach(() => jest.restoreAllMocks());
  test.each([
    { when: 'unasked once it would have arrived', findAnswer: missing, msLater: 120_000, questions: 0 },
    { when: 'after a question, as long as it may arrive', findAnswer: missing, msLater: 0, questions: 1 },
    { when: 'after a question, where nobody can tell', findAnswer: undefined, msLater: 120_000, questions: 1 },
    {
      when: "after a question on another day: it isn't among today's records",
      findAnswer: missing,
      msLater: 172_800_000,
      questions: 1,
    },
  ])('$when', async ({ when, findAnswer, msLater, questions }) => {
    const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(true);
    const duplicateTexts = ['record_is_saved', 'record_may_be_saved'] as const;
    const step = {
      recordKey: name,
      name: when,
      crashTitle: '',
      movesMoney: 'everyTime',
      duplicateTexts,
      creates: () => ({}),
      findAnswer,
    } as const;
    const alertMock = jest.spyOn(Modal, 'alert');
    const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - msLater);
    await runStep<unknown>({ ...step, call: async () => lost });
    expect(alertMock.mock.lastCall?.[1]).toBe(t('record_may_be_saved')); // not that it can be tried again without harm
    clock.mockRestore();
    expect(await reopen()<unknown>({ ...step, call: async () => ok })).toBe('done');
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 120_000);
    await reopened()<unknown>({ ...step, call: async () => ok }); // it has its answer: this one is new
    expect(confirmMock).toHaveBeenCalledTimes(questions);
  });
});
test.each([
  { on: 'the same is sent unasked: the service knows it by its key', money: 10, msLater: 0, questions: 0 },
  { on: 'another amount after a question: both would move', money: 20, msLater: 0, questions: 1 },
  { on: 'another amount unasked once the first would have arrived', money: 20, msLater: 120_000, questions: 0 },
])('after money that the service knows by its key got no answer, $on', async ({ on, money, msLater, questions }) => {
  const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(true);
  const step = {
    recordKey: on,
    name: 'pay back',
    crashTitle: '',
    movesMoney: 'oncePerKey',
    findAnswer: missing,
  } as const;
  await runStep<unknown>({ ...step, creates: () => ({ money: 10 }), call: async () => lost });
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + msLater);
  expect(await runStep<unknown>({ ...step, creates: () => ({ money }), call: async () => ok })).toBe('done');
  jest.restoreAllMocks();
  expect(confirmMock).toHaveBeenCalledTimes(questions);
});
test('money that may still arrive keeps its key, though the next try was refused', async () => {
  const keys: string[] = [];
  const answers = [lost, refused, ok];
  const step: Step<unknown> = {
    recordKey: 'refused between',
    name: 'pay back',
    crashTitle: '',
    movesMoney: 'oncePerKey',
    creates: () => ({}),
    findAnswer: missing,
    call: async (idempotencyKey) => answers[keys.push(idempotencyKey) - 1] ?? ok,
  };
  for (const outcome of ['undecided', 'undecided', 'done']) expect(await runStep(step)).toBe(outcome);
  expect(new Set(keys).size).toBe(1);
});
test('money is in its file before it moves: the phone may end the app meanwhile', async () => {
  let sentKey = '';
  let storedCall: unknown;
  const call = async (key: string) => {
    sentKey = key;
    storedCall = JSON.parse(
      (await files.read(draftFileName('TOVI_APP_MONEY_ORDER', 'account pay back', ''))) ?? 'null',
    );
    return ok;
  };
  await runStep<unknown>({ recordKey: 'account', name: 'pay back', crashTitle: '', movesMoney: 'everyTime', call });
  expect(storedCall).toMatchObject({ mark: sentKey });
});
test('money that another tab sends meanwhile stays in the file, though the answer of this one got lost', async () => {
  const file = draftFileName('TOVI_APP_MONEY_ORDER', 'two tabs pay back', '');
  const call = async () => (await files.write(file, '"of the other tab"'), lost);
  await runStep<unknown>({ recordKey: 'two tabs', name: 'pay back', crashTitle: '', movesMoney: 'everyTime', call });
  await drafts.flush();
  expect(await files.read(file)).toBe('"of the other tab"');
});
test.each([
  // how much later, questions
  ['unasked', 0, 0],
  ['after a question on another day', 172_800_000, 1],
])(
  'money that the service was too busy for is sent again %s, though the app was closed',
  async (on, msLater, questions) => {
    const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(true);
    const step = {
      recordKey: on,
      name: 'withdraw',
      crashTitle: '',
      movesMoney: 'everyTime',
      creates: () => ({}),
      findAnswer: missing,
    } as const;
    const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - msLater);
    await runStep<unknown>({ ...step, call: async () => failed });
    clock.mockRestore();
    expect(await reopened()<unknown>({ ...step, call: async () => ok })).toBe('done');
    expect(confirmMock).toHaveBeenCalledTimes(questions);
  },
);
test('the user is warned of money that may still arrive, also when the next one was found', async () => {
  const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(true);
  let isThere = false;
  const withdraw = (money: number) =>
    runStep<unknown>({
      recordKey: 'found next',
      name: 'withdraw',
      crashTitle: '',
      movesMoney: 'everyTime',
      creates: () => ({ money }),
      findAnswer: async () => doneIf(isThere),
      call: async () => lost,
    });
  await withdraw(100);
  await withdraw(200);
  isThere = true;
  await withdraw(100);
  expect(confirmMock.mock.lastCall?.[0]).toContain(t('record_may_be_saved'));
});
describe('100 got no answer, and more was sent since', () => {
  interface Sent {
    money: number;
    answer: ApiResult<unknown>;
  }
  const first: Sent = { money: 100, answer: lost };
  const other: Sent = { money: 200, answer: ok };
  const same: Sent = { money: 100, answer: ok };
  interface Course {
    title: string;
    /** After the first 100. */
    sentSince: Sent[];
    /** The first 100 has arrived, and is found. */
    isFound?: true;
    /** In milliseconds: how long the user waits before the last one. */
    msLater?: number;
    /** In the whole course. */
    questions: number;
    /** The same, if the app is closed after each call, and opened again. Absent: as many. */
    afterRestarts?: number;
  }
  test.each<Course>([
    {
      title: 'the user is asked as long as the 100 may arrive',
      sentSince: [other, same],
      questions: 2,
    },
    {
      title: 'the user is not asked once the 100 would have arrived',
      sentSince: [other, same],
      msLater: 120_000,
      questions: 1,
    },
    {
      title: 'the user is asked, also if the next one got no answer at first, either',
      sentSince: [{ money: 200, answer: lost }, other, same],
      questions: 3,
    },
    {
      title: 'the user is asked, also if the service was too busy for the next one',
      sentSince: [{ money: 200, answer: failed }, same],
      questions: 2,
    },
    {
      title: 'the user is asked, also if the service was too busy for the same again',
      sentSince: [{ money: 100, answer: failed }, same],
      questions: 2,
    },
    {
      title: 'the user is not asked once the 100 was found',
      sentSince: [other, same],
      isFound: true,
      questions: 1,
    },
    {
      title: 'the user is not asked once the same has arrived; after a restart nobody knows that it was the same',
      sentSince: [same, same],
      questions: 1,
      afterRestarts: 2,
    },
  ])('$title', async ({ title, sentSince, isFound = false, msLater = 0, questions, afterRestarts = questions }) => {
    const countQuestions = async (recordKey: string, reopen: () => typeof runStep): Promise<number> => {
      const confirmMock = jest.mocked(confirm).mockReset().mockResolvedValue(true);
      const sentSums: number[] = [];
      let isFirstThere = false;
      const send = (run: typeof runStep, { money, answer }: Sent) =>
        run<unknown>({
          recordKey,
          name: 'withdraw',
          crashTitle: '',
          movesMoney: 'everyTime',
          creates: () => ({ money }),
          findAnswer: async () => doneIf(isFirstThere),
          call: async () => (sentSums.push(money), answer),
        });
      await send(runStep, first);
      isFirstThere = isFound;
      for (const [n, sent] of sentSince.entries()) {
        if (n === sentSince.length - 1) jest.spyOn(Date, 'now').mockReturnValue(Date.now() + msLater);
        await send(reopen(), sent);
      }
      jest.restoreAllMocks();
      expect(sentSums).toEqual([first, ...sentSince].map(({ money }) => money));
      return confirmMock.mock.calls.length;
    };
    expect(await countQuestions(title, () => runStep)).toBe(questions);
    expect(await countQuestions(`${title}, with restarts`, reopened)).toBe(afterRestarts);
  });
});
