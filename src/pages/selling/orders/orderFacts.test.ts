import type { OrderType } from '@/core/constants/orderKinds';
import type { SalesOrder } from './api';
import { factsOf } from './orderFacts';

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
test.each<{ label: string; kind: OrderType; change: Partial<SalesOrder>; expected: string | undefined }>([
  { label: 'pick_up_store', kind: 'productAppointmentOrder', change: {}, expected: 'West Lake' },
  { label: 'pick_up_store', kind: 'sitDownOrder', change: {}, expected: undefined },
  { label: 'order_location', kind: 'productAppointmentOrder', change: {}, expected: 'West Lake' },
  { label: 'sources', kind: 'thirdOrder', change: {}, expected: '淘宝闪购' },
  { label: 'checked_out_at', kind: 'scanOrder', change: { status_mix: 'SCAN_CHECKOUT_CLEAR' }, expected: 'empty' },
  { label: 'shift_number', kind: 'sitDownOrder', change: {}, expected: undefined },
  { label: 'shift_number', kind: 'sitDownOrder', change: { fulfillment_type: 'REAL_DINING_IN' }, expected: 'B1' },
  {
    label: 'status_of_order',
    kind: 'pickUpDistributionOrder',
    change: { status_mix: 'FUL_FULFILLMENT_PENDING' },
    expected: '待自提',
  },
  { label: 'take_number', kind: 'productMallOrder', change: { take_no: '7' }, expected: undefined },
])('$label of a $kind $change: $expected', ({ label, kind, change, expected }) =>
  expect(fact(label, kind, change)).toBe(expected),
);
