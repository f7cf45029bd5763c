// The facts of an order, row by row: which list kind shows which.
import type { OrderType } from '@/core/constants/orderKinds';
import type { TextKey } from '@/core/texts';
import type { SalesOrder } from './api';
import { sourceOf, stateOf, wayOf } from './codes';

export interface Fact {
  label: TextKey;
  value?: string;
  copied?: true;
}
type Row = readonly [
  label: TextKey,
  value: (order: SalesOrder) => string | number | undefined,
  more?: 'copied' | 'table',
];
const rows = {
  store: ['location', (order) => order.location_name],
  pickUpStore: ['pick_up_store', (order) => order.fulfillment_location_name],
  source: ['sources', sourceOf],
  way: ['business_kind', wayOf],
  number: ['order_number', (order) => order.order_no, 'copied'],
  takeNo: ['take_number', (order) => order.take_no],
  table: ['table_number', (order) => order.location_table_title],
  state: ['status_of_order', stateOf],
  diners: ['diners', (order) => order.diners_number],
  created: ['order_created_at', (order) => order.created_at],
  // An order that nobody paid was not checked out, whatever its record says.
  paid: ['checked_out_at', (order) => (isUnpaid(order) ? undefined : order.checkout_at)],
  day: ['business_date', (order) => order.sale_bizday],
  shift: ['shift_number', (order) => order.sale_shift_no, 'table'],
  cashier: ['cashier', (order) => order.pos_staff_name],
  memo: ['full_order_remarks', (order) => order.memo],
  merchantMemo: ['merchant_memo', (order) => order.real_merchant_memo],
} satisfies Readonly<Record<string, Row>>;
type RowName = keyof typeof rows;
const hidden: Readonly<Record<OrderType, readonly RowName[]>> = {
  sitDownOrder: ['pickUpStore'],
  pickUpDistributionOrder: ['diners', 'table', 'cashier', 'pickUpStore'],
  thirdOrder: ['pickUpStore', 'table', 'diners', 'cashier'],
  productAppointmentOrder: ['table', 'cashier'],
  productMallOrder: ['pickUpStore', 'table', 'diners', 'cashier', 'takeNo', 'way'],
  scanOrder: ['way', 'table', 'diners', 'takeNo', 'pickUpStore'],
};
const isUnpaid = ({ status_mix = '' }: SalesOrder): boolean =>
  /(PENDING_PAYMENT|PENDING_ACCEPT|CHECKOUT_CLEAR)$/.test(status_mix);

export const factsOf = (order: SalesOrder, kind: OrderType): Fact[] =>
  (Object.entries(rows) as [RowName, Row][])
    .filter(([name]) => !hidden[kind].includes(name))
    .filter(([, [, , more]]) => more !== 'table' || order.fulfillment_type === 'REAL_DINING_IN')
    .map(([name, [label, read, more]]) => {
      const reserved = kind === 'productAppointmentOrder';
      const value = read(order) || (name === 'pickUpStore' ? order.location_name : undefined);
      return {
        label: reserved && name === 'store' ? 'order_location' : label,
        value: value ? String(value) : undefined,
        ...(more && { copied: true }),
      };
    });
