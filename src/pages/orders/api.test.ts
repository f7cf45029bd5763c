import { playServer } from '@/core/server/played';
import { getOrderList } from './api';

test('what orders lack is absent, however the service writes it', async () => {
  const line = { order_detail_num: 1, memo: null };
  playServer({ 'orders.json': { data: [{ id: '1', detail_list: [line], order_payment_list: null, sjps_is: false }] } });
  const found = await getOrderList({ offset: 0, limit: 20, order_list_type: '', credit_query_name: '' });
  expect(found.success().data).toStrictEqual([{ id: '1', detail_list: [{ order_detail_num: 1 }], sjps_is: false }]);
});
