import type { TableOrder } from './api';
import { hasArrived } from './changeOrder';

const order = (lines: Record<number, string | number>, customer_id?: string): TableOrder => ({
  id: '1',
  customer: customer_id ? { customer_id } : null,
  detail_list: Object.entries(lines).map(([no, order_detail_total_qty]) => ({
    order_detail_num: Number(no),
    order_detail_total_qty,
  })),
});
const before = order({ 1: '3', 2: '1' });
const oneBack = order({ 1: 2, 2: '1' });
test.each([
  ['it is done, and a colleague ordered more', order({ 1: '2.00', 2: 4, 3: 1 }), oneBack, true],
  ['not yet, though others went on', order({ 1: 3, 2: 4 }), oneBack, false],
  ['somebody else gave back two', order({ 1: 1, 2: 1 }), oneBack, undefined],
  ['the member is there', order({ 1: 3 }, 'c1'), { ...before, customer: { customer_id: 'c1' } }, true],
])('%s', (_, now, after, arrived) => expect(hasArrived(now, { before, after })).toBe(arrived));
