// What is due between the accounts, and what for.
import { getFeeItemDetail, getSettlementOrder } from '../src/pages/finance/api';
import { inOrder, isAsked, on, pageOf, refuse, textOf } from './core/answer';
import { money, REFUND_FEE } from './core/funds';
import { storesInSight } from './core/tokens';

on(getSettlementOrder, (query) => {
  const seen = storesInSight();
  const { plan_executed_start_at: from = '', plan_executed_end_at: to = '9' } = query;
  const rows = [...money().settlements.values()].filter(
    ({ id, location_id = '', settlement_type, state_code, plan_executed_at = '' }) =>
      seen.has(location_id) &&
      id.includes(textOf(query.settlement_order_id)) &&
      isAsked(query.location_id_list, location_id) &&
      isAsked(query.settlement_type_list, settlement_type) &&
      isAsked(query.state_code_list, state_code) &&
      plan_executed_at >= from &&
      plan_executed_at <= to,
  );
  return pageOf(query, inOrder(rows, 'PLAN_EXECUTED_AT_DESC'));
});
const FEES: Readonly<Record<string, { default_is: boolean; title: string }>> = {
  [REFUND_FEE.id]: REFUND_FEE,
  'fee-record-recharge': { default_is: true, title: '记账户充值' },
};
on(getFeeItemDetail, ({ id }) => FEES[id] ?? refuse('费用项不存在'));
