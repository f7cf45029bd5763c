import type { QueueOrder } from './api';
import { after } from './queue';
import { calledAs } from './steps';

const rows: QueueOrder[] = [
  { id: '1', fulfillment_status: 'PENDING' },
  { id: '2', fulfillment_status: 'READY' },
];
test.each([
  ['who is called still waits', 'call', '1', ['1 READY', '2 READY']],
  ['so does somebody whom a colleague has called meanwhile', 'call', '2', ['1 PENDING', '2 READY']],
  ['who has come is gone', 'finished', '2', ['1 PENDING']],
  ['an order that isn’t shown changes nothing', 'call', '9', ['1 PENDING', '2 READY']],
] as const)('%s', (_, name, id, left) => {
  expect(after(name, { id }, rows).map((one) => `${one.id} ${one.fulfillment_status}`)).toEqual(left);
});
test.each([
  ['its number', { take_no: '086', location_table_title: 'A1' }, '086'],
  ['its table', { take_no: '', location_table_title: 'A1' }, 'A1'],
  ['the end of its long number', { order_no: 'XS20261223000418' }, '0418'],
])('an order is called by %s', (_, order, name) => {
  expect(calledAs({ id: '1', ...order })).toBe(name);
});
