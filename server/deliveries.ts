// What was delivered, counted from the audited documents: a centre's deliveries are those that it sends, a store's those
// that it gets.
import type { Doc, Line } from '../src/components/documents/kind';
import { minus, num, over, plus } from '../src/core/numbers';
import { type DistributionGroupRow, getChainDistributionAnalysis } from '../src/pages/deliveries/api';
import { branchNumbered } from './core/bridge';
import { on, refuse } from './core/answer';
import { goodsOf } from './core/stock';
import { requisitions } from './requisitions';
import { transfersIn } from './transferIn';
import { transfersOut } from './transfers';

interface Moved {
  what: 'request' | 'transfer_out' | 'transfer_in';
  day: string;
  line: Line;
}
interface Way extends Doc {
  out_location_id?: string;
  in_location_id?: string;
}
const movedBy = <D extends Way>(
  what: Moved['what'],
  docs: ReadonlyMap<string, D>,
  wanted: (doc: D) => boolean,
  lines: (doc: D) => readonly Line[],
): Moved[] =>
  [...docs.values()]
    .filter((doc) => doc.state_code === 20 && wanted(doc))
    .flatMap((doc) => lines(doc).map((line) => ({ what, day: doc.audited_at?.slice(0, 10) ?? '', line })));

function rowOf(group_name: string, moved: readonly Moved[]): DistributionGroupRow {
  const all = (kind: Moved['what'], field: 'detail_money' | 'base_unit_qty') =>
    moved.filter(({ what }) => what === kind).reduce((sum, { line }) => plus(sum, line[field]), '0');
  const [sent, back] = [all('transfer_out', 'detail_money'), all('transfer_in', 'detail_money')];
  const [out, ordered] = [all('transfer_out', 'base_unit_qty'), all('request', 'base_unit_qty')];
  return {
    group_name,
    distribution_money: minus(sent, back),
    transfer_out_money: sent,
    transfer_in_money: back,
    request_money: all('request', 'detail_money'),
    transfer_out_qty: out,
    transfer_in_qty: all('transfer_in', 'base_unit_qty'),
    request_qty: ordered,
    transfer_out_rate: num(ordered).isZero() ? '0' : over(out, ordered, 4),
  };
}
const grouped = (moved: readonly Moved[], by: (one: Moved) => string): DistributionGroupRow[] =>
  [...new Set(moved.map(by))].toSorted().map((name) =>
    rowOf(
      name,
      moved.filter((one) => by(one) === name),
    ),
  );

on(getChainDistributionAnalysis, ({ branch_num, date_from, date_to }) => {
  const { location, branch_rdc } = branchNumbered(branch_num) ?? refuse('分店不存在');
  if (!date_from || date_from > date_to) return refuse('日期范围不正确');
  const sent = (doc: Way) => (branch_rdc ? doc.out_location_id : doc.in_location_id) === location;
  const cameBack = (doc: Way) => (branch_rdc ? doc.in_location_id : doc.out_location_id) === location;
  const moved = [
    ...movedBy('request', requisitions.all(), sent, (order) => order.request_order_detail_list),
    ...movedBy('transfer_out', transfersOut.all(), sent, (order) => order.transfer_out_order_detail_list),
    ...movedBy('transfer_in', transfersIn.all(), cameBack, (order) => order.transfer_in_order_detail_list),
  ].filter(({ day }) => day >= date_from && day <= date_to);
  return {
    date_group_detail_list: grouped(moved, ({ day }) => day),
    item_group_detail_list: grouped(moved, ({ line }) => goodsOf(line.product_variant_id)?.typeName ?? '无类别'),
  };
});
