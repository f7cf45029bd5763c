// The state of a till: its bill, how far the payment is, and of which payments the cashier has been told.
import { drafts } from '@/core/drafts';
import type { BillService } from './billService';
import type { PaidBill, TillHost } from './tillHost';

export interface TillState<B> {
  bill: B;
  /** How it will be paid. */
  method: string;
  /** "checking": the server is asked what became of a payment. "paying": the customer is being charged. */
  phase: 'ready' | 'changing' | 'checking' | 'paying' | 'paid';
  /** The bill whose payment got no success as its answer, or no answer yet: the customer may have been charged. */
  unconfirmedBill?: B;
  /** The server has said that this payment failed, and doesn't have it: the cashier needn't be asked about it. */
  hasFailed?: true;
  /** A change got no answer, or the server doesn't know the method yet: the amount may differ from the one shown. */
  needsReload?: true;
}
/** The id of the bill in tills that have only one. */
const ONLY_BILL = 'only';

export type TillStateHolder<B extends object> = ReturnType<typeof createTillState<B>>;
export function createTillState<B extends object>(service: BillService<B>, initialState: Omit<TillState<B>, 'phase'>) {
  let state: TillState<B> = { ...initialState, phase: 'ready' };
  const file = service.draftFile(initialState.bill);
  const listeners = new Set<() => void>();
  const idOf = (bill: B) => service.idOf?.(bill) ?? ONLY_BILL;
  /** The bills whose payment the cashier has been told of: he is told once only. */
  const reportedIds = new Set<string>();
  /** What waits for the end of the current step. */
  const waitingTasks: (() => void)[] = [];

  /** The bill of an unconfirmed payment stays in its file until it is known what became of the payment. */
  const set = (changes: Partial<TillState<B>>) => {
    const previousBill = state.unconfirmedBill;
    state = { ...state, ...changes };
    const { unconfirmedBill } = state;
    if (unconfirmedBill && unconfirmedBill !== previousBill)
      drafts.write(file, service.draftOf?.(unconfirmedBill) ?? unconfirmedBill);
    else if (previousBill && !unconfirmedBill) drafts.drop(file);
    for (const listener of listeners) listener();
  };
  const isClosed = () => state.phase === 'paid';
  const isPageOpen = () => listeners.size > 0;
  /** False: the till has gone on to another bill. */
  const isCurrent = (bill: B) => idOf(bill) === idOf(state.bill);
  const afterCurrentStep = (task: () => void) => {
    if (state.phase === 'ready') task();
    else waitingTasks.push(task);
  };

  const report = (paid: PaidBill<B>, host: TillHost<B>) => {
    reportedIds.add(idOf(paid.bill));
    host.onPaid(paid);
  };
  /**
   * The bill is paid: closes the till, and tells the cashier. `isEarlier`: an earlier attempt has paid it, and its
   * customer may have gone.
   */
  const close = ({ bill, ...details }: PaidBill<B>, host: TillHost<B>, { isEarlier = false } = {}) => {
    if (reportedIds.has(idOf(bill))) return; // the till may be at the next bill
    // If the bill or its method has changed since the payment, cash that was taken meanwhile has to be given back.
    const isPaidAsShown = !isEarlier && bill === state.bill;
    const earlierAmount = isPaidAsShown ? undefined : service.amountDue(bill);
    set({ phase: 'paid', bill, unconfirmedBill: undefined });
    report({ ...details, bill, earlierAmount }, host);
  };
  /** The payment of the open bill has arrived late: the till is closed as soon as the current step has ended. */
  const closeLate = (bill: B, host: TillHost<B>) => {
    // If a step is running that asks the server about the unconfirmed payment, it finds this one, and closes the till.
    // Otherwise the till is closed after that step. The cashier is told once in both cases.
    set({ unconfirmedBill: bill });
    afterCurrentStep(() => {
      // If its page is open, the cashier goes on from there.
      close({ bill, isLate: isPageOpen() ? undefined : true }, host, { isEarlier: true });
    });
  };
  /** The payment of a former bill has arrived late: the bill that has followed stays as it is. */
  const reportFormerBill = (bill: B, host: TillHost<B>) => {
    if (state.unconfirmedBill === bill) set({ unconfirmedBill: undefined });
    report({ bill, earlierAmount: service.amountDue(bill), isLate: true }, host);
  };
  /** Tells the cashier of a payment that has arrived after he stopped waiting for it. */
  const reportLatePayment = (bill: B, host: TillHost<B>) => {
    if (reportedIds.has(idOf(bill))) return;
    if (isCurrent(bill)) closeLate(bill, host);
    else reportFormerBill(bill, host);
  };

  return {
    get: () => state,
    set,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    isClosed,
    isPageOpen,
    isCurrent,
    afterCurrentStep,
    close,
    reportLatePayment,
    /** One step runs at a time, and none once the bill is paid. Undefined: it wasn't run, or an error has ended it. */
    async runAlone<T>(
      phase: 'changing' | 'checking',
      host: TillHost<B>,
      step: () => Promise<T>,
    ): Promise<T | undefined> {
      if (state.phase !== 'ready') return undefined;
      set({ phase });
      try {
        return await step();
      } catch (error) {
        host.onError(error);
        return undefined;
      } finally {
        if (!isClosed()) set({ phase: 'ready' });
        for (const task of waitingTasks.splice(0)) task();
      }
    },
  };
}
