import { createElement } from 'react';
import { reasonOf } from '@/components/calls';
import { confirm } from '@/components/dialogs';
import { moneyText } from '@/components/figures';
import { processError } from '@/core/logging/logger';
import { container } from '@/core/navigation';
import type { Amount } from '@/core/numbers';
import { Modal, Portal, readLayers, Toast, topLayerClosed } from '@/core/overlay';
import type { CallError } from '@/core/server/http';
import { t } from '@/core/texts';
import { withScreenOn } from '@/platform/backgroundInterval';
import { Waiting } from './Waiting';

/** What a till needs from the screen on which it is used: messages, questions, the way on. */
export interface TillHost<B> {
  /** Shows that a call runs. `stopWaiting`: for a payment that takes long, so that the cashier can look whether it is there. */
  whileBusy<T>(phase: keyof typeof loadingTexts, call: () => Promise<T>, stopWaiting?: () => void): Promise<T>;
  onRefused(refusal: CallError): void;
  onError(error: unknown): void;
  /** The amount isn't the one that was shown. */
  onAmountChanged(amountDue: Amount): void;
  /** Nobody knows whether the customer was charged. */
  onUnconfirmed(): void;
  /**
   * An earlier payment of the same amount wasn't found. True: the customer wasn't charged, so the payment is taken once
   * more. `wasChecked`: the server said that it doesn't have it; otherwise it couldn't be asked.
   */
  confirmPayAgain(amount: Amount, options: { wasChecked: boolean }): Promise<boolean>;
  /**
   * True: go on without that payment. If the customer has paid 20 in cash, and only the call got lost, these stay
   * unrecorded: a next bill of 30 doesn't record them, while another payment of 20 would.
   */
  confirmGiveUp(amount: Amount): Promise<boolean>;
  /** The only place that reports success. */
  onPaid(paid: PaidBill<B>): void;
}
export interface PaidBill<B> {
  bill: B;
  /** What an earlier attempt has brought; nothing was taken this time. */
  earlierAmount?: Amount;
  /** Nobody waits for the payment any more, and the user may be doing something else. */
  isLate?: true;
  /** The payment that has closed the bill, if this till didn't take it. */
  otherPayment?: string;
}

const loadingTexts = { changing: 'switching', paying: 'paying', checking: 'looking_for_payment' } as const;
/** For messages that say where the money is: the second press of a hurried finger must not close them. */
const mustBeRead = { maskClosable: false };
/** How long a call keeps the user waiting before something else can be done. */
const MAX_WAIT_SECONDS = 10;
/** If a payment takes longer, a message says so, and the user can look whether the money is there. */
function offerToStopWaiting(toast: number, stopWaiting: () => void): () => void {
  let messageKey: number | undefined;
  const timer = setTimeout(() => {
    Portal.remove(toast);
    const since = Date.now() - MAX_WAIT_SECONDS * 1000;
    const buttons = [{ text: t('check_payment') }];
    Modal.alert(t('payment_takes_long'), createElement(Waiting, { since }), buttons, 'warning', mustBeRead);
    messageKey = readLayers().at(-1)?.key;
    void topLayerClosed().then(stopWaiting);
  }, MAX_WAIT_SECONDS * 1000);
  return () => {
    clearTimeout(timer);
    Portal.remove(messageKey);
  };
}
/** Whether the open page is one of this bill. */
const isOnScreen = (bill: unknown): boolean => {
  const { checkoutInfo } = (container.isReady() && (container.getCurrentRoute()?.params as Partial<BillParams>)) || {};
  return checkoutInfo !== undefined && checkoutInfo.id === (bill as Partial<BillParams['checkoutInfo']>).id;
};
interface BillParams {
  checkoutInfo: { id: string };
}
const showNotice = (text: string) => Modal.alert(t('tip'), text, [{ text: t('i_see') }], 'normal', mustBeRead);
/** Says that a payment has arrived after all: the customer was believed, and may have paid a second time. */
export const showLatePayment = (amount: Amount): void =>
  showNotice(t('late_payment_arrived', { money: moneyText(String(amount)) }));

interface TillScreen<B> {
  /** Title of a crash report. */
  crashTitle: string;
  /** `isPageOpen`: the cashier waits for the next page. Otherwise he is doing something else, and stays there. */
  onPaid(paid: { bill: B; isPageOpen: boolean }): void;
}
/** The app's toasts and questions for a bill. */
export const tillHost = <B>({ crashTitle, onPaid }: TillScreen<B>): TillHost<B> => ({
  whileBusy: (phase, call, stopWaiting) => {
    let isRunning = true;
    // A change that hangs must not block the user for long: the way back to the cart, and to another bill, opens again.
    // He may believe that the money is recorded by now.
    const toast = Toast.loading(t(loadingTexts[phase]), phase === 'changing' ? MAX_WAIT_SECONDS : undefined, () => {
      if (isRunning) Toast.warning(t('nothing_taken_yet'), 3);
    });
    const removeOffer = stopWaiting && offerToStopWaiting(toast, stopWaiting);
    // The customer may have to type a password: an iPhone that goes dark meanwhile never hears the answer.
    const answer = phase === 'paying' ? withScreenOn(call) : call();
    return answer.finally(() => {
      isRunning = false;
      Portal.remove(toast);
      removeOffer?.();
    });
  },
  onRefused: (refusal) => void Toast.warning(reasonOf(refusal)),
  onError: (error) => {
    processError(error, crashTitle);
    Toast.warning(t('data_failure'));
  },
  onAmountChanged: (amountDue) =>
    void Toast.warning(t('amount_has_changed', { money: moneyText(String(amountDue)) }), 3),
  onUnconfirmed: () =>
    Modal.alert(t('payment_unanswered'), t('payment_unanswered_hint'), [{ text: t('confirm') }], 'error', mustBeRead),
  confirmPayAgain: (amount, { wasChecked }) =>
    confirm(
      [t(wasChecked ? 'payment_not_found' : 'payment_not_checked', { money: moneyText(String(amount)) })],
      t('take_payment_again'),
      true,
    ),
  confirmGiveUp: (amount) => confirm([t('payment_given_up', { money: moneyText(String(amount)) })], t('go_on'), true),
  onPaid: ({ bill, earlierAmount, isLate, otherPayment }) => {
    const isPageOpen = !isLate || isOnScreen(bill);
    onPaid({ bill, isPageOpen });
    if (otherPayment !== undefined) showNotice(t('paid_by_others', { payment: otherPayment }));
    else if (earlierAmount === undefined) Toast.success(t('paying_success'));
    else if (!isPageOpen) showLatePayment(earlierAmount);
    else showNotice(t('earlier_payment_arrived', { money: moneyText(String(earlierAmount)) }));
  },
});
