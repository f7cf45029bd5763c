import type { LocationSettlementOverdue } from './api';
import { settlementNotice } from './prompts';

const order = (control_type: string) => ({ id: '1', control_type, payment_date: '2026-12-01 23:59:59' });
test.each<[string, LocationSettlementOverdue, string[] | undefined, boolean]>([
  ['nothing owed', { location_close_is: false, overdue_order_count: 0 }, undefined, false],
  [
    'closed by hand, whatever is owed',
    { close_type: 'MANUAL', location_close_is: true, overdue_order_count: 2 },
    ['该门店已闭店，请退出后选择其他门店'],
    false,
  ],
  ['closed, nothing owed', { location_close_is: true }, ['该门店已闭店，请退出后选择其他门店'], false],
  [
    'closed for what is owed',
    { location_close_is: true, overdue_order_count: 2 },
    ['门店因欠款已闭店，账户余额 0 元。', '付清 2 张逾期结算单后可重新开店。'],
    true,
  ],
  [
    'owed, ordering is stopped',
    { overdue_order_count: 1, location_settlement_order: order('FORBID_ORDERING') },
    ['有 1 张结算单逾期未付款。', '最晚付款日期为 2026-12-01。', '逾期未付款，门店将不能要货。'],
    true,
  ],
  [
    'owed, nothing is stopped',
    { overdue_order_count: 1, location_settlement_order: order('NONE') },
    ['有 1 张结算单逾期未付款。', '最晚付款日期为 2026-12-01。'],
    true,
  ],
])('%s', (_, state, lines, pay) => {
  const notice = settlementNotice(state);
  expect([notice?.lines, notice?.pay ?? false]).toEqual([lines, pay]);
});
