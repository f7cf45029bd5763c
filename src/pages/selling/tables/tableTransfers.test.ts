import { confirm } from '@/components/dialogs';
import type { RestaurantTable, TableOrder } from './api';
import { moveDishesToNewOrder } from './tableTransfers';

jest.mock('@/components/dialogs', () => ({ confirm: jest.fn(async () => false) }));
const table = (title: string) => ({ id: title, title }) as RestaurantTable;

test("whoever splits off a member's dishes reads that they lose his prices", async () => {
  const moving = { currTable: table('A02'), currOrder: { id: '1', customer: { customer_id: 'c' } } as TableOrder };
  await moveDishesToNewOrder(moving, [{ order_detail_num: 1 }], table('A03'), () => undefined);
  expect(jest.mocked(confirm).mock.lastCall?.[0]).toContainEqual(expect.stringMatching(/^A02 的会员不会带过去/));
});
