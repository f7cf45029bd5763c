// Customers who wait at the counter are called by their numbers.
import * as api from '../src/pages/queue-calling/api';
import { on, refuse } from './core/answer';
import { records } from './core/world';
import { allOrders } from './orders';
import { mixOf } from './seed/orders';

const find = (id: string) => allOrders().get(id) ?? refuse('订单不存在');
on(api.fulfillmentReadyAndCallByOrderId, ({ id }) => {
  const order = find(id);
  if (!['PENDING', 'ACCEPTED'].includes(order.fulfillment_status ?? '')) return refuse('订单状态已变更，请刷新后重试');
  const ready = { ...order, fulfillment_status: 'READY' };
  allOrders().set(id, { ...ready, status_mix: mixOf(ready) });
  return true;
});
on(api.queueCallOneMore, ({ order_id }) =>
  find(order_id).fulfillment_status === 'READY' ? true : refuse('订单状态已变更，请刷新后重试'),
);

const settings = records(() => new Map<string, api.AppCallParameter>());
on(api.getAppCallParam, ({ staff_id }) => settings().get(staff_id) ?? null);
on(api.setAppCallParam, (sent) => {
  if (!sent.staff_id) return refuse('缺少员工信息');
  settings().set(sent.staff_id, { ...sent, call_count: Number(sent.call_count) });
  return true;
});
