// Finding sales orders by all that staff can ask for, and what each line of one is made of.
import * as api from '../src/pages/selling/orders/api';
import { listOf, on, pageOf, textOf } from './core/router';
import { storesInSight } from './core/tokens';
import { allOrders, findOrder, withSharedDiscount } from './orders';
import { requests } from './refunds';
import type { Order } from './seed/orderTypes';

type OrderQuery = Parameters<typeof api.getOrderList>[0];
/** The day that the filter means, with its time. */
const dateOf = (order: Order, kind: unknown): string => {
  if (kind === 'CHECKOUT') return order.checkout_at ?? '';
  return kind === 'BIZ_DAY' ? `${order.sale_bizday ?? ''} 12:00:00` : (order.created_at ?? '');
};
/** The figures that an order was reduced by. */
const deductionCodes = (order: Order): string[] => [
  ...(order.order_ticket_list?.length ? ['TICKET', 'MONEY'] : []),
  ...(order.money_deduction_item_list ?? []).map(({ deduction_item }) => deduction_item),
];
const refundStatuses = (order: Order): (string | undefined)[] =>
  [...requests().values()]
    .filter(({ sale_order_no }) => sale_order_no === order.order_no)
    .flatMap(({ details }) => [...details.values()].map(({ status }) => status));
const checkOutStatus = ({ financial_status = '' }: Order) =>
  ['PENDING_PAYMENT', 'PARTIAL_PAYMENT'].includes(financial_status) ? 'PENDING_CHECK_OUT' : 'CHECK_OUT';

const codes: Readonly<Partial<Record<keyof OrderQuery, (order: Order) => readonly (string | undefined)[]>>> = {
  financial_status_list: (order) => [order.financial_status],
  fulfillment_status_list: (order) => [order.fulfillment_status],
  fulfillment_type_list: (order) => [order.fulfillment_type],
  status_mix_list: (order) => [order.status_mix],
  after_sale_status_list: refundStatuses,
  check_out_status_list: (order) => [checkOutStatus(order)],
  order_function_type_list: (order) => [order.order_function_type],
  order_source_list: (order) => [order.source],
  product_variant_id_list: ({ detail_list = [] }) => detail_list.map((line) => line.product_variant_id),
  pos_staff_id_list: (order) => [order.pos_staff_id],
  sale_staff_id_list: (order) => [order.sale_staff_id],
  payment_type_name_list: ({ order_payment_list = [] }) => order_payment_list.map((one) => one.payment_type),
  business_overview_discount_type_list: deductionCodes,
};
const matchesQuery = (order: Order, query: Readonly<Record<string, unknown>>): boolean =>
  Object.entries(codes).every(([key, codesOf]) => {
    const filter = listOf(query[key]);
    return !filter.length || codesOf(order).some((code) => code !== undefined && filter.includes(code));
  });
on(api.getOrderList, (query) => {
  const { created_at_min: first = '', created_at_max: last = '~', period_min: from = '', period_max: to = '~' } = query;
  const advance = textOf(query.reserve_is);
  const visible = storesInSight();
  const rows = [...allOrders().values()].filter((order) => {
    const date = dateOf(order, query.date_type);
    const time = ((query.date_type === 'CHECKOUT' ? order.checkout_at : order.created_at) ?? '').slice(11, 16);
    return (
      (!query.order_list_type || order.order_list_type === query.order_list_type) &&
      visible.has(order.location_id ?? '') &&
      (!query.location_id || order.location_id === query.location_id) &&
      (!advance || String(order.reserve_is === true) === advance) &&
      date >= first &&
      date <= last &&
      time >= from &&
      time <= to &&
      matchesQuery(order, query)
    );
  });
  const text = ({ order_no, shipping_phone, take_no }: Order) => `${order_no} ${shipping_phone} ${take_no}`;
  rows.sort((a, b) => (b.created_at ?? '').localeCompare(a.created_at ?? '')); // the newest first
  return pageOf({ ...query, search: textOf(query.credit_query_name) }, rows, text);
});

on(api.showWeb, ({ id }) => withSharedDiscount(findOrder(id)));
