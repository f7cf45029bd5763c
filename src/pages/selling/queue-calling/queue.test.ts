import type { QueueOrder } from './api';
import { rowsAfter } from './queue';
import { spokenText } from './steps';

const rows: QueueOrder[] = [
  { id: '1', fulfillment_status: 'PENDING' },
  { id: '2', fulfillment_status: 'READY' },
];
test.each([
  { title: 'a called customer still waits', name: 'call', id: '1', expected: ['1 READY', '2 READY'] },
  {
    title: 'so does one whom a colleague has called meanwhile',
    name: 'call',
    id: '2',
    expected: ['1 PENDING', '2 READY'],
  },
  { title: 'one who has come is gone', name: 'finished', id: '2', expected: ['1 PENDING'] },
  { title: 'an order that isn’t shown changes nothing', name: 'call', id: '9', expected: ['1 PENDING', '2 READY'] },
] as const)('$title', ({ name, id, expected }) => {
  expect(rowsAfter(name, { id }, rows).map((one) => `${one.id} ${one.fulfillment_status}`)).toEqual(expected);
});
test.each([
  ['its number', { take_no: '086', location_table_title: 'A1' }, '请0 8 6号顾客取餐'],
  ['its table', { take_no: '', location_table_title: 'A1' }, '请A 1号顾客取餐'],
  ['its table’s name', { location_table_title: '大厅3号桌' }, '请大厅3号桌顾客取餐'],
  ['the end of its long number', { order_no: 'XS20261223000418' }, '请0 4 1 8号顾客取餐'],
])('an order is called by %s', (_, order, text) => {
  expect(spokenText({ id: '1', ...order })).toBe(text);
});
