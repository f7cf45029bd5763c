// Stock adjustments and their reasons.
import { getAdjustmentInventoryList } from '../src/machines/pickers/api';
import { type AdjustmentOrder, adjustmentCalls } from '../src/pages/stock/adjustments/api';
import { keepDocuments } from './core/documents';
import { on, pageOf, textOf } from './core/router';
import { reasons } from './seed/chain';

export const adjustments = keepDocuments<AdjustmentOrder>({
  calls: adjustmentCalls,
  prefix: 'TZ',
  linesOf: (order) => order.adjustment_order_detail_list,
  createSeed: (generate) =>
    generate(({ at, place, day, lines }) => ({
      ...place,
      adjusted_at: day,
      reason: reasons[at % reasons.length]?.reason,
      inout_is: reasons[at % reasons.length]?.inout_is,
      created_source: 'APP',
      adjustment_order_detail_list: lines.map((line) => ({ ...line, detail_cost_money: '0', showStock: '0' })),
    })),
  movementsOf: (order) => ({
    store: order.location_id,
    warehouse: order.storehouse_num,
    direction: (reasons.find(({ reason }) => reason === order.reason)?.inout_is ?? true) ? 'in' : 'out',
    lines: order.adjustment_order_detail_list,
  }),
  validate: (order) => (order.reason ? undefined : '请选择调整原因'),
  needsStock: true,
});
on(getAdjustmentInventoryList, (query) =>
  pageOf(
    query,
    reasons.filter(({ inout_is }) => query.inout_is === undefined || textOf(query.inout_is) === String(inout_is)),
    ({ reason }) => reason,
  ),
);
