// Stock adjustments and their reasons.
import { minus } from '../src/core/numbers';
import { getAdjustmentInventoryList } from '../src/components/pickers/api';
import { type AdjustmentOrder, adjustmentCalls } from '../src/pages/stocktake/api';
import { on, pageOf } from './answer';
import { keepDocuments } from './documents';
import { reasons } from './seed';
import { moveStock, textOf } from './stock';

/** A reason that takes away counts its lines as less. */
const move = (order: AdjustmentOrder, back: boolean): void => {
  const adds = (reasons.find(({ reason }) => reason === order.reason)?.inout_is ?? true) !== back;
  for (const { product_variant_id: id, base_unit_qty } of order.adjustment_order_detail_list)
    moveStock(id, order.storehouse_num, adds ? base_unit_qty : minus(0, base_unit_qty));
};
keepDocuments<AdjustmentOrder>({
  calls: adjustmentCalls,
  prefix: 'TZ',
  lines: (order) => order.adjustment_order_detail_list,
  text: ({ order_no = '' }) => order_no,
  dates: { CREATED_DATE: 'created_at', AUDIT_DATE: 'audited_at' },
  refusal: (order) => (order.storehouse_num === undefined ? '请选择仓库' : undefined),
  audited: (order) => move(order, false),
  takenBack: (order) => move(order, true),
});
on(getAdjustmentInventoryList, (query) =>
  pageOf(
    query,
    reasons.filter(({ inout_is }) => query.inout_is === undefined || textOf(query.inout_is) === String(inout_is)),
    ({ reason }) => reason,
  ),
);
