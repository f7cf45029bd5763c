import { fakeServer } from '@/core/server/fakeServer';
import { countAlike } from './balanceChanges';

test('money that was taken off a card is found, also when the service leaves out which way it went', async () => {
  const row = { change_money: '50.00', change_gift_money: 0 };
  const byCustomer = { ...row, operate_source: 'ONLINE_STORE' };
  const rows = [row, { ...row, inout_is: true }, { ...row, change_money: '5.00' }, byCustomer];
  fakeServer({ 'customer_card_balances/web_log.json': { data: rows } });
  const change = {
    customer_id: '1',
    kind: 'MERCHANT_ADJUST',
    inout_is: false,
    money: '50',
    gift: '',
    day: '2026-12-24',
  };
  expect((await countAlike(change)).success().data).toBe(1);
});
