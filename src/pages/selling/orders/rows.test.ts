import type { OrderType } from '@/core/codes/orderKinds';
import type { SalesOrder } from './api';
import { factsOf } from './rows';

const order: SalesOrder = {
  id: '1',
  location_name: 'West Lake',
  fulfillment_type: 'SELF_PICK',
  source: 'OMS_EB',
  detail_source: 'TBSG',
  checkout_at: '2026-12-24 10:00:00',
  sale_shift_no: 'B1',
};
const fact = (label: string, kind: OrderType, change: Partial<SalesOrder> = {}) => {
  const row = factsOf({ ...order, ...change }, kind).find((one) => one.label === label);
  return row && (row.value ?? 'empty');
};
test.each<[string, OrderType, Partial<SalesOrder>, string | undefined]>([
  ['pick_up_store', 'productAppointmentOrder', {}, 'West Lake'],
  ['pick_up_store', 'sitDownOrder', {}, undefined],
  ['order_location', 'productAppointmentOrder', {}, 'West Lake'],
  ['sources', 'thirdOrder', {}, '淘宝闪购'],
  ['checked_out_at', 'scanOrder', { status_mix: 'SCAN_CHECKOUT_CLEAR' }, 'empty'],
  ['shift_number', 'sitDownOrder', {}, undefined],
  ['shift_number', 'sitDownOrder', { fulfillment_type: 'REAL_DINING_IN' }, 'B1'],
  ['status_of_order', 'pickUpDistributionOrder', { status_mix: 'FUL_FULFILLMENT_PENDING' }, '待自提'],
  ['take_number', 'productMallOrder', { take_no: '7' }, undefined],
])('%s of a %s %j: %s', (label, kind, change, expected) => expect(fact(label, kind, change)).toBe(expected));
