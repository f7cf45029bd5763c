// The filter of the list of payments, and the query that it makes.
import type { FilterGroup } from '@/components/filters';
import { choiceFilter, severalText } from '@/components/filters/choice';
import { timeOfDay } from '@/components/filters/timeOfDay';
import type { Choice, Options } from '@/components/types';
import { dayRange, formatDate } from '@/core/dates/dates';
import { openPicker } from '@/core/navigation';
import { currentUser } from '@/core/rights/user';
import type { ListFilter } from '@/machines/lists/description';
import type { PaymentFlowQuery, PaySubMerchant } from './api';
import { PAY_STATES, REFUND_STATES, REVERSE_STATES } from './payments';

/** Whose shop took the money: the merchant's own tills and pages, or the platform's shop. */
export const EPayType = { MERCHANT_PAY: '0', PLATFORM_ONLINE_PAY: '1' } as const;
/** A sub-merchant as a filter keeps it; the services know it by two ids. */
type Merchant = Choice & { out_sub_id?: string };
export interface PaymentFlowFilter extends ListFilter {
  source: string;
  date_from: string;
  date_to: string;
  period_min: string;
  period_max: string;
  choosedMerchant: Merchant[];
  choosedChannel: Choice[];
  payedStatus: string[];
  refundedStatus: string[];
  reverseStaus: string[];
}
/** The list begins with the payments of today. */
export const initialFilter = (source: string): PaymentFlowFilter => ({
  text: '',
  source,
  date_from: formatDate(new Date()),
  date_to: formatDate(new Date()),
  period_min: '',
  period_max: '',
  choosedMerchant: [],
  choosedChannel: [],
  payedStatus: [],
  refundedStatus: [],
  reverseStaus: [],
});
export const isPlatform = ({ source }: Pick<PaymentFlowFilter, 'source'>): boolean =>
  source === EPayType.PLATFORM_ONLINE_PAY;
const codes = (chosen: readonly string[]) => (chosen.length ? chosen.map(Number) : undefined);
export function queryOf(filter: PaymentFlowFilter): Omit<PaymentFlowQuery, 'offset' | 'limit'> {
  const [date_from, date_to] = dayRange(filter.date_from, filter.date_to);
  const { choosedMerchant: merchants, choosedChannel: channels, period_min: from, period_max: to } = filter;
  return {
    ...currentUser().scope,
    sort_order: 'PAY_START_DESC',
    platform_mp_is: isPlatform(filter),
    sub_app_ids: merchants.map(({ id }) => id),
    out_sub_app_ids: merchants.flatMap(({ out_sub_id }) => out_sub_id ?? []),
    date_from: date_from || undefined,
    date_to: date_to || undefined,
    period_min: from ? `${from}:00` : '00:00:00',
    period_max: to ? `${to}:59` : '23:59:59',
    pay_types: channels.length ? channels.map(({ id }) => id) : undefined,
    pay_states: codes(filter.payedStatus),
    refunded_states: codes(filter.refundedStatus),
    reverse_states: codes(filter.reverseStaus),
  };
}

const asMerchant = ({ sub_app_id: id, sub_app_name: name, out_sub_id }: PaySubMerchant): Merchant => ({
  id,
  name,
  out_sub_id,
});
const chooseMerchants = async (chosen: readonly Merchant[]): Promise<Merchant[] | undefined> => {
  const initialMerchant = chosen.map(({ id, name, out_sub_id = '' }) => ({
    sub_app_id: id,
    sub_app_name: name,
    out_sub_id,
  }));
  const merchants = await openPicker(
    'payFilterMerchantChoose',
    { onlyRequestOrderIs: true, initialMerchant },
    'onConfirm',
  );
  return merchants?.map(asMerchant);
};
const chooseChannels = async (chosen: readonly Choice[]): Promise<Choice[] | undefined> => {
  const initialTypes = chosen.map(({ id, name }) => ({ id, title: name }));
  const channels = await openPicker('payFilterChannelChoose', { initialTypes }, 'onConfirm');
  return channels?.map(({ id, title }) => ({ id, name: title }));
};
const optionsOf = (names: typeof PAY_STATES): Options =>
  Object.entries(names).map(([code, label]) => [label, code] as const);
export const groups: readonly FilterGroup<PaymentFlowFilter>[] = [
  timeOfDay('time_from', 'period_min'),
  timeOfDay('time_to', 'period_max'),
  { kind: 'choose', label: 'sub_merchant', key: 'choosedMerchant', text: severalText, open: chooseMerchants },
  choiceFilter('pay_method', 'choosedChannel', chooseChannels),
  { kind: 'many', label: 'payment_status_second', key: 'payedStatus', options: optionsOf(PAY_STATES) },
  { kind: 'many', label: 'refund_status_no_point', key: 'refundedStatus', options: optionsOf(REFUND_STATES) },
  { kind: 'many', label: 'undo_status', key: 'reverseStaus', options: optionsOf(REVERSE_STATES) },
];
