// The store that orders, the centre that supplies it, and the rule between the two.
import { WEEK } from '@/components/dates/weekdays';
import type { ChainLocation, OrderingControl } from '@/core/api/locations';
import { productOrderInit } from '@/core/constants/options';
import { formatDate, MOMENT, parseDate } from '@/core/dates/dates';
import { num } from '@/core/numbers';
import type { User } from '@/core/rights/user';
import { t, untranslated } from '@/core/texts';
import type { Requisition, RequestRule } from './api';

export const newRequisition = (now: Date): Requisition => ({
  ...productOrderInit(),
  request_at: formatDate(now),
  expected_in_at: formatDate(now, MOMENT),
});

type Control = OrderingControl | null | undefined;
const daysOf = (control: Control) => num(control?.request_rule_time_list?.[0]?.expect_in_days).toNumber();
/** The same time of day, that many days later. */
const inDays = (now: Date, days: number) =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, now.getHours(), now.getMinutes(), now.getSeconds());
/** When goods that are ordered now are there at the earliest. */
export const arrivalDate = (control: Control, now: Date): string => formatDate(inDays(now, daysOf(control)), MOMENT);
/** The requisition with the chosen delivery time, or why that is too early. A saved requisition takes any time. */
export function changeDelivery(order: Requisition, time: string, control: Control, now: Date): Requisition | string {
  const days = daysOf(control);
  const chosen = parseDate(time);
  if (!order.id && days > 0 && !(chosen && chosen > inDays(now, days))) return t('add_product_order_date_tip');
  return { ...order, expected_in_at: time };
}

type Place = Pick<ChainLocation, 'id' | 'name' | 'close_is'>;
/**
 * The requisition for this store, supplied by its centre. With another store, a new one begins again, and a saved one
 * loses its goods. `expected`: when that centre delivers; undefined: unknown, the time stays. A text: why neither the store
 * nor the centre could be changed.
 */
export function changeStore(
  order: Requisition,
  store: Place,
  centre: Place | null,
  expected = order.expected_in_at,
): Requisition | string {
  if (!centre?.id) return t('store_without_centre');
  if (centre.close_is) return t('centre_closed');
  const supplied = { out_location_id: centre.id, out_location_name: centre.name };
  if (store.id === order.in_location_id) {
    if (!order.out_location_name) return { ...order, ...supplied, expected_in_at: order.expected_in_at || expected };
    return centre.id === order.out_location_id ? order : { ...order, ...supplied };
  }
  return {
    ...(order.id ? order : { ...productOrderInit(), request_at: order.request_at }),
    in_location_id: store.id,
    in_location_name: store.name,
    ...supplied,
    expected_in_at: expected,
    request_order_detail_list: [],
  };
}

/** Some stores may order only what their templates offer. */
export const onlyFromTemplates = ({ settings }: User, store: string): boolean =>
  Boolean(settings.request_template_required) &&
  Boolean((settings.request_template_location_id_list as readonly string[] | undefined)?.includes(store));
export const variantIdsOf = (templates: readonly { variants: readonly string[] }[]): string[] => [
  ...new Set(templates.flatMap(({ variants }) => variants)),
];

/** Some stores order without seeing what it costs. */
export const pricesHidden = ({ workplace, settings }: User, store: string): boolean =>
  workplace === 'COMMON' &&
  Boolean(settings.request_price_no_display) &&
  Boolean(settings.request_price_no_display_location_id_list?.includes(store));

/** On which days the rule lets a store order. */
export function orderableDateString({ order_date_type: type, order_date_value: value = '' }: RequestRule): string {
  const weekdays = () => value.split(',').map((day) => t(WEEK[Number(day) - 1]?.[0] ?? untranslated('')));
  const days = type === 'NO_LIMIT' ? t('unrestricted') : type === 'FIXED_WEEK' ? weekdays().join('，') : value;
  return `${t('orderable_date')}:${days}`;
}
