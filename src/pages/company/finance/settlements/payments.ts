// What a payment between accounts says of itself, and what can be done with it.
import { t } from '@/core/texts';
import { serverName } from '@/core/texts/serverNames';
import { fixed_color } from '@/kit/colors';
import type { PayOrder } from './api';
import { mayDo, type Sides } from './payerAndPayee';

const [UNPAID, PAID, PAYING] = [-1, 0, 1];
export const isUnpaid = ({ state_code }: PayOrder): boolean => state_code === UNPAID;
export const isPaid = ({ state_code }: PayOrder): boolean => state_code === PAID;
export const isFailed = ({ state_code }: Partial<PayOrder>): boolean => state_code === 2 || state_code === 3;
export const isRecharge = ({ pay_order_type }: PayOrder): boolean => pay_order_type === 'RECHARGE';
/** The money of a closed payment may still arrive: then it is a paid one. */
const isClosed = ({ closed, state_code }: Partial<PayOrder>): boolean => Boolean(closed) && state_code !== PAID;
/** It is paid again, under a number of its own. */
export const isOver = (payment: Partial<PayOrder>): boolean => isClosed(payment) || isFailed(payment);
/** The money is on its way, or there. */
export const isUnderWay = (payment: PayOrder): boolean =>
  (payment.state_code === PAID || payment.state_code === PAYING) && !isClosed(payment) && !payment.canceled;

/** The payment's state, as a word and its colour. */
export function payStateOf(payment: PayOrder): [string, string] {
  const { state_code = UNPAID, state_name, canceled } = payment;
  if (canceled) return [t('canceled'), fixed_color.waiting];
  if (isClosed(payment)) return [t('closed_01'), fixed_color.cancelled];
  const colours: Readonly<Record<number, string>> = { [PAID]: fixed_color.audited, [PAYING]: fixed_color.waiting };
  return [serverName(state_name), colours[state_code] ?? fixed_color.attention];
}

export type PaymentAction = 'void' | 'reissue' | 'pay' | 'close' | 'appeal';
interface OfferedAction {
  action: PaymentAction;
  disabled?: boolean;
}
/** What the page of a payment offers: nothing for a voided one. The payer may close his own, to pay from another card. */
export const paymentActions = (payment: PayOrder, sides: Sides): OfferedAction[] =>
  actionsIn(payment).filter(({ action }) => (action === 'close' && sides.pays) || mayDo(action, sides));
/**
 * |         | paid by card                           | paid by transfer                     |
 * | ------- | -------------------------------------- | ------------------------------------ |
 * | void    | if unpaid, and not closed              | the same                             |
 * | reissue | if failed, or closed without its money | always; grey unless unpaid or failed |
 * | pay     | if unpaid                              | never                                |
 * | close   | if on its way, and the card is known   | never                                |
 * | appeal  | if failed                              | always                               |
 */
function actionsIn(payment: PayOrder): OfferedAction[] {
  const { state_code, closed, canceled, pay_order_recharge: card = {} } = payment;
  if (canceled) return [];
  const byCard = isRecharge(payment);
  const isOpen = isUnpaid(payment);
  return [
    ...(isOpen && !closed ? [{ action: 'void' as const }] : []),
    // Money that has gone, or is going, or of which nobody knows, must not go again.
    ...(!byCard || isOver(payment)
      ? [{ action: 'reissue' as const, disabled: !byCard && !isOpen && !isFailed(payment) }]
      : []),
    ...(byCard && isOpen ? [{ action: 'pay' as const }] : []),
    ...(byCard && state_code === PAYING && !closed && Object.keys(card ?? {}).length
      ? [{ action: 'close' as const }]
      : []),
    ...(!byCard || isFailed(payment) ? [{ action: 'appeal' as const }] : []),
  ];
}
