import { drafts } from '@/core/drafts';
import { readLayers } from '@/core/overlay';
import { badLine } from '@/core/server/badLine';
import { type ApiResult, fail, success } from '@/core/server/http';
import { nextSession } from '@/core/server/session';
import type { Checkout } from '@/core/types/sale';
import { delay } from '@/core/wait';
import { files } from '@/platform/files';
import { amountDue } from './bill';
import type { BillService, BillStatus } from './billService';
import { impatientTillHost, mockTillHost } from './mockTillHost';
import { openTill, type Till } from './till';
import { type TillHost, tillHost } from './tillHost';

afterAll(nextSession); // ends the search for late payments

const bill: Checkout = { id: '1', total_sale_money: 10, order_payable_money: 10 };
const billOver = (order_payable_money: number): Checkout => ({ ...bill, order_payable_money });
const answer = async <T>(data: T): Promise<ApiResult<T>> => success({ data });
const noAnswer = async <T>(): Promise<ApiResult<T>> => fail({ lost: true });
const status = (isPaid: boolean) => answer<BillStatus>({ isPaid });
/** A service that takes each payment at once, and then doesn't know it. Each test says what is different in its own. */
const billService = (overrides: Partial<BillService<Checkout>> = {}): BillService<Checkout> => ({
  amountDue,
  draftFile: () => 'BILL',
  setMethod: () => answer(bill),
  pay: () => answer<unknown>(true),
  readStatus: () => status(false),
  ...overrides,
});
/** A call that is answered when the test says so. */
function slowCall<T>() {
  let respond: (data: T) => void = () => undefined;
  const response = new Promise<ApiResult<T>>((resolve) => {
    respond = (data) => resolve(success({ data }));
  });
  return { call: () => response, respond };
}

type Fate = keyof typeof badLine;
const FATES = Object.keys(badLine) as Fate[];
/** What happens to the first call of each kind, or to the first calls, whichever they are. All others work. */
interface Fates {
  setMethod?: Fate;
  pay?: Fate;
  readStatus?: Fate;
  firstCalls?: readonly Fate[];
}
/** A server that charges the customer each time. The cashier looks at the customer's phone, which shows the charges. */
function setUpBadLine({ firstCalls = [], ...fates }: Fates) {
  const remainingFates = { ...fates, firstCalls: [...firstCalls] };
  const events: string[] = [];
  let charges = 0;
  const send = async <T>(call: keyof typeof fates, carryOut: () => T): Promise<ApiResult<T>> => {
    const fate = remainingFates.firstCalls.shift() ?? remainingFates[call] ?? 'works';
    remainingFates[call] = undefined;
    const { isDone, answer: response } = badLine[fate];
    const data = isDone ? carryOut() : undefined;
    return response.isFail() ? response : success({ data: data as T });
  };
  const till = openTill(
    billService({
      setMethod: () => send('setMethod', () => bill),
      pay: () => send('pay', () => ++charges),
      readStatus: () => send('readStatus', () => ({ isPaid: charges > 0 })),
    }),
    { bill, method: 'cash' },
  );
  const host: TillHost<Checkout> = {
    ...mockTillHost(events),
    confirmPayAgain: async () => charges === 0,
    confirmGiveUp: async () => charges === 0,
  };
  return { till, host, events, countCharges: () => charges };
}

describe('a customer is charged once', () => {
  test('whichever of the first four calls get lost, and however often somebody presses', async () => {
    const courses = FATES.flatMap((first) =>
      FATES.flatMap((second) => FATES.flatMap((third) => FATES.map((fourth) => [first, second, third, fourth]))),
    );
    for (const firstCalls of courses) {
      const { till, host, events, countCharges } = setUpBadLine({ firstCalls });
      for (let press = 0; press < 6; press++) await Promise.all([till.pay({}, host), till.pay({}, host)]);
      const reports = events.filter((event) => event.startsWith('paid')).length;
      expect({ firstCalls, charges: countCharges(), reports }).toEqual({ firstCalls, charges: 1, reports: 1 });
    }
  });
  test.each<[string, Fate, string[]]>([
    ['done: it was paid', 'fails after the work', ['paid']],
    ['not done: the reason is shown, and the next press asks nothing', 'fails before the work', ['refused', 'paid']],
  ])('a payment that the server reports as failed, %s', async (_, pay, expected) => {
    const { till, events, countCharges } = setUpBadLine({ pay });
    await till.pay({}, mockTillHost(events));
    await till.pay({}, mockTillHost(events));
    expect([events, countCharges()]).toEqual([expected, 1]);
  });
  test('"paid already" is no failure', async () => {
    const events: string[] = [];
    const payments = [noAnswer<unknown>(), Promise.resolve(fail({ errors: '该订单已支付' }))];
    const statuses = [
      noAnswer<BillStatus>(), // after the first payment
      noAnswer<BillStatus>(), // before the second
      status(true), // after the second
    ];
    const service = billService({
      pay: () => payments.shift() ?? noAnswer(),
      readStatus: () => statuses.shift() ?? noAnswer(),
    });
    const till = openTill(service, { bill, method: 'cash' });
    await till.pay({}, mockTillHost(events));
    await till.pay({}, mockTillHost(events));
    expect(events).toEqual(['unconfirmed', 'pay again?', 'paid']);
  });
  test.each([
    ['a success without data is one', undefined, 'paid'],
    ['a success that says "false" is none', false, 'unconfirmed'],
  ])('a bill does not look paid yet: %s', async (_, data, expected) => {
    const events: string[] = [];
    const service = billService({ pay: () => answer<unknown>(data) });
    await openTill(service, { bill, method: 'cash' }).pay({}, mockTillHost(events));
    expect(events).toEqual([expected]);
  });
  test('a payment is in its file before money moves, and until it is known what became of it', async () => {
    const filesAtCalls: unknown[] = [];
    const noteFile = async () => filesAtCalls.push(JSON.parse((await files.read('BILL')) ?? 'null'));
    const service = billService({
      pay: async () => (await noteFile(), noAnswer()),
      readStatus: async () => (await noteFile(), status(true)),
    });
    await openTill(service, { bill, method: 'code' }).pay({}, mockTillHost([]));
    await drafts.flush();
    await noteFile();
    expect(filesAtCalls).toEqual([bill, bill, null]);
  });
  test('if the earlier payment turns up after another method was chosen, nothing is taken again', async () => {
    const events: string[] = [];
    const statuses = [
      status(false), // after the first payment
      status(true), // before the second
    ];
    const service = billService({
      setMethod: () => answer({ ...bill }),
      pay: () => noAnswer(),
      readStatus: () => statuses.shift() ?? status(false),
    });
    const till = openTill(service, { bill, method: 'code' });
    await till.pay({}, mockTillHost(events));
    await till.setMethod('cash', mockTillHost(events));
    await till.pay({}, mockTillHost(events));
    expect(events).toEqual(['unconfirmed', 'paid earlier']);
  });
});

describe('before another payment or bill, the cashier is asked about an unconfirmed one', () => {
  test.each<{ name: string; pay: Fate; mayLeave: boolean; expected: string[] }>([
    { name: 'was made', pay: 'answer is lost', mayLeave: false, expected: ['unconfirmed', 'paid earlier'] },
    { name: 'never arrived', pay: 'call is lost', mayLeave: true, expected: ['unconfirmed'] },
  ])('a payment without an answer $name: may another bill take its place?', async ({ pay, mayLeave, expected }) => {
    const { till, host, events } = setUpBadLine({ pay, readStatus: 'call is lost' });
    await till.pay({}, host);
    expect([await till.leave(host), events]).toEqual([mayLeave, expected]);
  });
  test.each([
    ['the same amount is paid: it is recorded again', 10, 'pay again?'],
    ['another amount is paid: nothing records it', 30, 'give up?'],
  ])('cash without an answer, and %s', async (_, newAmount, question) => {
    const { till } = setUpBadLine({ pay: 'call is lost', readStatus: 'call is lost' });
    const events: string[] = [];
    await till.pay({}, mockTillHost(events));
    await till.change(() => answer(billOver(newAmount)), mockTillHost(events));
    await till.pay({}, mockTillHost(events));
    expect(events).toEqual(['unconfirmed', question, 'paid']);
  });
});

describe('nobody pays an amount that he has not seen', () => {
  test('after a change without an answer, the bill is read before money is taken', async () => {
    const { till, host, events, countCharges } = setUpBadLine({ setMethod: 'answer is lost' });
    await till.change(noAnswer, host);
    await till.pay({}, host);
    expect([events, countCharges()]).toEqual([['refused', 'refused'], 0]);
    await till.pay({}, host);
    expect(countCharges()).toBe(1);
  });
  test('a bill that is changed first is still paid by the method that the user sees', async () => {
    const setMethod = jest.fn(() => answer(bill));
    const till = openTill(billService({ setMethod }), { bill, method: 'card', needsReload: true });
    await till.change(() => answer(bill), mockTillHost([]));
    await till.pay({}, mockTillHost([]));
    expect(setMethod).toHaveBeenCalledWith(bill, 'card');
  });
  test('after a payment that failed, too: points and coupons may have been used elsewhere', async () => {
    const events: string[] = [];
    const service = billService({
      setMethod: () => answer(billOver(12)),
      pay: async () => fail({ serverFailed: true }),
    });
    const till = openTill(service, { bill, method: 'cash' });
    await till.pay({}, mockTillHost(events));
    await till.pay({}, mockTillHost(events));
    expect(events).toEqual(['refused', 'amount changed']);
  });
  test('the user is told when the amount changes with the method, since a coupon was used elsewhere', async () => {
    const events: string[] = [];
    const till = openTill(billService({ setMethod: () => answer(billOver(12)) }), { bill, method: 'cash' });
    await till.setMethod('code', mockTillHost(events));
    expect([till.get().method, events]).toEqual(['code', ['amount changed']]);
  });
  test.each([
    ['has not: the refusal is shown', bill, 'refused'],
    ['has: the new one is shown at once', billOver(12), 'amount changed'],
  ])('a refused payment may mean that the amount has changed, and it %s', async (_, newBill, expected) => {
    const events: string[] = [];
    const service = billService({
      setMethod: () => answer(newBill),
      pay: async () => fail({ code: 5000004 }),
    });
    await openTill(service, { bill, method: 'cash' }).pay({}, mockTillHost(events));
    expect(events).toEqual([expected]);
  });
  test('no money is taken by a method that the changed bill refuses', async () => {
    const events: string[] = [];
    const methods: string[] = [];
    const service = billService({
      setMethod: async (_, method) => {
        methods.push(method);
        return fail({ errors: '该卡不可用' });
      },
      fallbackMethod: (_, method) => method,
    });
    const till = openTill(service, { bill, method: 'card' });
    await till.change(() => answer(bill), mockTillHost(events));
    await till.pay({}, mockTillHost(events));
    expect([methods, events]).toEqual([
      ['card', 'card'],
      ['refused', 'refused'],
    ]);
  });
  test('while the bill changes nothing is paid', async () => {
    const { till, host, countCharges } = setUpBadLine({});
    const { call, respond } = slowCall<Checkout>();
    const change = till.change(call, host);
    await till.pay({}, host);
    respond(billOver(8));
    await change;
    expect([countCharges(), till.get().bill.order_payable_money]).toEqual([0, 8]);
  });
});

test('a card was chosen, without an answer, then cash: if the first call still arrives, the card does not pay, too', async () => {
  let methodOnServer = '';
  const answers = [noAnswer<Checkout>()];
  const setMethod = (_: Checkout, method: string) => {
    methodOnServer = method;
    return answers.shift() ?? answer(bill);
  };
  const till = openTill(billService({ setMethod }), { bill, method: 'code' });
  await till.setMethod('card', mockTillHost([]));
  await till.setMethod('cash', mockTillHost([]));
  methodOnServer = 'card'; // now it arrives
  await till.pay({}, mockTillHost([]));
  expect(methodOnServer).toBe('cash');
});

describe('a payment that has not been sent yet is not sent any more', () => {
  test.each<[string, (till: Till<Checkout>) => unknown]>([
    ['another bill takes its place', async (till) => expect(await till.leave(mockTillHost([]))).toBe(true)],
    ['the cashier has signed out', nextSession],
  ])('if %s', async (_, interrupt) => {
    const { call: setMethod, respond } = slowCall<Checkout>();
    const pay = jest.fn();
    const till = openTill(billService({ setMethod, pay }), { bill, method: 'code', needsReload: true });
    const paying = till.pay({}, mockTillHost([]));
    await delay(1);
    await interrupt(till);
    respond(bill);
    await paying;
    expect(pay).not.toHaveBeenCalled();
  });
  test('if the cashier leaves the page; when he comes back, he can take it', async () => {
    const { till, host, countCharges } = setUpBadLine({});
    await till.change(noAnswer, host); // so the bill is read first
    const paying = till.pay({}, host);
    till.cancelPayment();
    await paying;
    expect(countCharges()).toBe(0);
    till.allowPayment();
    await till.pay({}, host);
    expect(countCharges()).toBe(1);
  });
});

describe('a payment that arrives late is reported once', () => {
  test.each([
    ['has not come: nobody is told that it has', false, []],
    ['has come after all', true, ['paid earlier']],
  ])('a customer was believed, and a minute later the money %s', async (_, hasArrived, expected) => {
    const events: string[] = [];
    const statuses = [
      status(false), // after the payment
      status(false), // when the cashier leaves the bill
      status(hasArrived), // a minute later
    ];
    const service = billService({
      pay: () => noAnswer(),
      readStatus: () => statuses.shift() ?? status(false),
      rememberLatePayment: () => () => undefined,
    });
    const till = openTill(service, { bill, method: 'cash' });
    await till.pay({}, mockTillHost(events));
    jest.useFakeTimers();
    await till.leave(mockTillHost(events));
    await jest.advanceTimersByTimeAsync(60_000);
    jest.useRealTimers();
    expect(events).toEqual(['unconfirmed', 'give up?', ...expected]);
  });
  test('a changed bill was paid, and a minute later the money for the former one arrives', async () => {
    const events: string[] = [];
    let hasArrived = false;
    const service = billService({
      idOf: ({ id }) => id,
      pay: ({ id }) => (id === bill.id ? noAnswer() : answer<unknown>(true)),
      readStatus: () => status(hasArrived),
      rememberLatePayment: () => () => undefined,
    });
    const till = openTill(service, { bill, method: 'code' });
    await till.pay({}, mockTillHost(events));
    await till.change(() => answer({ ...billOver(30), id: '2' }), mockTillHost(events));
    jest.useFakeTimers();
    await till.pay({}, mockTillHost(events));
    hasArrived = true;
    await jest.advanceTimersByTimeAsync(60_000);
    jest.useRealTimers();
    expect(events).toEqual(['unconfirmed', 'give up?', 'paid', 'paid earlier']);
  });
  test.each([
    ['is found if it has arrived', true, ['paid']],
    ['is reported if it arrives after the customer was believed', false, ['unconfirmed', 'give up?', 'paid earlier']],
  ])('a slow payment for which nobody waits any longer %s', async (_, hasArrived, expected) => {
    const events: string[] = [];
    const { call: pay, respond } = slowCall<unknown>();
    const till = openTill(billService({ pay, readStatus: () => status(hasArrived) }), { bill, method: 'code' });
    await till.pay({}, impatientTillHost(events));
    if (!hasArrived) expect(await till.leave(mockTillHost(events))).toBe(true);
    respond(true);
    await delay(1);
    expect(events).toEqual(expected);
  });
  test('a slow payment that arrives while the cashier is asked about it is not taken once more', async () => {
    const events: string[] = [];
    const { call, respond } = slowCall<unknown>();
    const pay = jest.fn(call);
    const till = openTill(billService({ pay }), { bill, method: 'code' });
    await till.pay({}, impatientTillHost(events));
    while (!pay.mock.calls.length) await delay(1);
    const confirmPayAgain = async () => {
      respond(true);
      await delay(1);
      return true; // when he was asked, the customer hadn't confirmed it yet
    };
    await till.pay({}, { ...mockTillHost(events), confirmPayAgain });
    expect([pay.mock.calls.length, events]).toEqual([1, ['unconfirmed', 'paid earlier']]);
  });
  test.each([
    ['is still open: the next customer follows', true, undefined],
    ['was left: the cashier is doing something else', false, true],
  ])('a payment arrives that nobody waits for, and its page %s', async (_, isOpen, expected) => {
    const { call: pay, respond } = slowCall<unknown>();
    const till = openTill(billService({ pay }), { bill, method: 'code' });
    const leavePage = till.subscribe(() => undefined);
    const onPaid = jest.fn();
    await till.pay({}, { ...impatientTillHost([]), onPaid });
    if (!isOpen) leavePage();
    respond(true);
    await delay(1);
    expect(onPaid.mock.calls).toEqual([[expect.objectContaining({ isLate: expected })]]);
  });
  test('the cashier is told when a customer, who was asked too early, is charged all the same', async () => {
    const events: string[] = [];
    let currentStatus = status(false);
    const { call: pay, respond } = slowCall<unknown>();
    const service = billService({
      idOf: ({ id }) => id,
      pay,
      readStatus: () => currentStatus,
      rememberLatePayment: () => () => undefined,
    });
    const till = openTill(service, { bill, method: 'code' });
    await till.pay({}, impatientTillHost(events));
    jest.useFakeTimers();
    expect(await till.leave(mockTillHost(events))).toBe(true);
    await till.change(() => answer({ ...bill, id: '2' }), mockTillHost(events));
    currentStatus = noAnswer();
    await jest.advanceTimersByTimeAsync(60_000);
    currentStatus = status(true);
    await jest.advanceTimersByTimeAsync(60_000);
    const expected = ['unconfirmed', 'give up?', 'paid earlier'];
    expect(events).toEqual(expected);
    respond(true); // the same payment: nobody is told a second time
    await jest.advanceTimersByTimeAsync(0);
    jest.useRealTimers();
    expect(events).toEqual(expected);
  });
  test("an earlier customer's payment arrives while it is looked for: the cashier is told once", async () => {
    const events: string[] = [];
    const { call: pay, respond } = slowCall<unknown>();
    let isNextCustomer = false;
    const service = billService({
      idOf: ({ id }) => id,
      pay,
      readStatus: async () => {
        if (!isNextCustomer) return status(false);
        respond(true);
        await delay(1); // meanwhile the late answer is reported
        return status(true);
      },
    });
    const till = openTill(service, { bill, method: 'code' });
    await till.pay({}, impatientTillHost(events));
    isNextCustomer = true;
    till.showBill({ ...bill, id: '2' }, 'code');
    await till.pay({}, mockTillHost(events));
    expect([events, till.get().phase]).toEqual([['unconfirmed', 'paid earlier'], 'ready']);
  });
});

describe('a call that takes long', () => {
  beforeEach(() => void jest.useFakeTimers());
  afterEach(() => void jest.useRealTimers());
  const host = tillHost({ crashTitle: '', onPaid: () => undefined });
  const neverAnswered = () => new Promise(() => undefined);
  const blockingLayers = () => readLayers().filter(({ isModal }) => isModal);

  test('a change that hangs blocks the app for ten seconds at most; then the cashier reads that nothing was taken', () => {
    void host.whileBusy('changing', neverAnswered);
    expect(blockingLayers()).toHaveLength(1);
    jest.advanceTimersByTime(10_000);
    expect([blockingLayers(), readLayers().at(-1)?.toast?.text]).toEqual([[], '网络较慢，本次还没有收款']);
  });
  test('after ten seconds a message says that a payment takes long, and closing it looks for the payment', async () => {
    const stopWaiting = jest.fn();
    void host.whileBusy('paying', neverAnswered, stopWaiting);
    jest.advanceTimersByTime(10_000);
    const [layer, ...otherLayers] = blockingLayers();
    expect([layer?.alert?.title, otherLayers, stopWaiting.mock.calls.length]).toEqual(['收款还没有结果', [], 0]);
    layer?.onBack?.();
    await Promise.resolve();
    expect(stopWaiting).toHaveBeenCalled();
  });
});
