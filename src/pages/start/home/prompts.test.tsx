import type { LocationSettlementOverdue } from './api';
import { settlementNotice } from './prompts';

const order = (control_type: string) => ({ id: '1', control_type, payment_date: '2026-12-01 23:59:59' });
test.each<{ name: string; state: LocationSettlementOverdue; lines: string[] | undefined; pay: boolean }>([
  { name: 'nothing owed', state: { location_close_is: false, overdue_order_count: 0 }, lines: undefined, pay: false },
  {
    name: 'closed by hand, whatever is owed',
    state: { close_type: 'MANUAL', location_close_is: true, overdue_order_count: 2 },
    lines: ['该门店已闭店，请退出后选择其他门店'],
    pay: false,
  },
  {
    name: 'closed, nothing owed',
    state: { location_close_is: true },
    lines: ['该门店已闭店，请退出后选择其他门店'],
    pay: false,
  },
  {
    name: 'closed for what is owed',
    state: { location_close_is: true, overdue_order_count: 2 },
    lines: ['门店因欠款已闭店，账户余额 0 元。', '付清 2 张逾期结算单后可重新开店。'],
    pay: true,
  },
  {
    name: 'owed, ordering is stopped',
    state: { overdue_order_count: 1, location_settlement_order: order('FORBID_ORDERING') },
    lines: ['有 1 张结算单逾期未付款。', '最晚付款日期为 2026-12-01。', '逾期未付款，门店将不能要货。'],
    pay: true,
  },
  {
    name: 'owed, nothing is stopped',
    state: { overdue_order_count: 1, location_settlement_order: order('NONE') },
    lines: ['有 1 张结算单逾期未付款。', '最晚付款日期为 2026-12-01。'],
    pay: true,
  },
])('$name', ({ state, lines, pay }) => {
  const notice = settlementNotice(state);
  expect([notice?.lines, notice?.pay ?? false]).toEqual([lines, pay]);
});
