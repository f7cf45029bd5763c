import { readLayers } from '@/core/overlay';
import { fakeServer } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { login, logout, nobody } from '@/core/store/user';
import type { Checkout } from '@/core/types/sale';
import { mockTillHost } from '@/machines/selling/mockTillHost';
import { findLatePayments } from './latePayments';
import { mayLeaveBill, tillOf } from './sale';

const signIn = () => {
  const userDetails = { id: '1', username: '1', full_name: '1', phone: '' };
  store.dispatch(login({ ...nobody, access_token: '1', branch: { id: 's1', name: 's1' }, userDetails }));
};
test('a customer was believed and the app closed: whoever sells next hears that the money has come', async () => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });
  const bill: Checkout = { id: '1', total_sale_money: 10, order_payable_money: 10 };
  const order = (id?: string) => ({ 'orders/out_order/1.json': { data: { id } } });
  signIn();
  fakeServer({ ...order(), 'checkouts/1/payment.json': { data: bill }, 'checkouts/1/submit.json': undefined });
  const host = mockTillHost([]);
  await tillOf(bill).pay({}, host);
  expect(await mayLeaveBill(host)).toBe(true);
  store.dispatch(logout()); // nobody looks any more
  signIn();
  const calls = fakeServer(order('9'));
  const search = findLatePayments();
  await jest.advanceTimersByTimeAsync(59_000);
  expect(calls).toEqual([]); // the services haven't settled it yet
  await jest.advanceTimersByTimeAsync(2000);
  await search;
  expect(readLayers().map(({ alert }) => alert?.title)).toEqual(['提示']);
  await findLatePayments();
  expect(calls).toHaveLength(1);
  jest.useRealTimers();
});
