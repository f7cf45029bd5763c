// Customers who wait at the counter are called by their numbers.
import * as api from '../src/pages/selling/queue-calling/api';
import { on, refuse } from './core/router';
import { records } from './core/world';
import { findOrder, isIn, isPaid, moveOrder } from './orders';

on(api.fulfillmentReadyAndCallByOrderId, ({ id }) => {
  const order = findOrder(id);
  return moveOrder(
    order,
    isPaid(order) && isIn(order, 'PENDING', 'ACCEPTED'),
    'READY',
    { fulfillment_status: 'READY' },
    '叫号',
  );
});
on(api.queueCallOneMore, ({ order_id }) => {
  const order = findOrder(order_id);
  moveOrder(order, isPaid(order) && isIn(order, 'READY'), 'READY', {}, '再次叫号');
});

const settings = records(() => new Map<string, api.AppCallParameter>());
on(api.getAppCallParam, ({ staff_id }) => settings().get(staff_id) ?? null);
on(api.setAppCallParam, (body) => {
  if (!body.staff_id) return refuse('缺少员工信息');
  settings().set(body.staff_id, { ...body, call_count: Number(body.call_count) });
  return true;
});
