// What was delivered over the bridge, counted from its audited documents: a centre's deliveries are those that it sends, a
// store's those that it gets.
import { dividedBy, minus, num, plus } from '../src/core/numbers';
import type { VeskoLine } from '../src/pages/stock/bridge/lineApi';
import { type DistributionGroupRow, getChainDistributionAnalysis } from '../src/pages/stock/deliveries/api';
import { inOrders, outOrders } from './bridgeTransfers';
import { branchNumbered, centre, withUnitRates } from './core/bridge';
import { AUDITED, requisitions } from './core/bridgeRequisitions';
import { on, refuse, textOf } from './core/router';
import { goodsOf } from './core/stock';

interface MovedLine {
  kind: 'request' | 'transfer_out' | 'transfer_in';
  day: string;
  line: VeskoLine;
}
const movedLines = (kind: MovedLine['kind'], time: string | undefined, lines: readonly VeskoLine[]): MovedLine[] =>
  withUnitRates(lines).map((line) => ({ kind, day: textOf(time).slice(0, 10), line }));
/** What went from one branch to another; without a store: to any, or from any. */
const isBetween = (from: unknown, to: unknown, centreNum: string, store?: string) =>
  textOf(from) === centreNum && (store === undefined || textOf(to) === store);
/** Of a store what it ordered and got, and gave back; of a centre the same of all its stores. */
const documentsOf = (centreNum: string, store?: string): MovedLine[] =>
  [
    ...requisitions
      .all()
      .filter((order) => order.request_order_state_code === AUDITED)
      .filter((order) => isBetween(order.out_branch_num, order.branch_num, centreNum, store))
      .map((order) => movedLines('request', order.request_order_audit_time, order.request_order_details)),
    ...outOrders
      .all()
      .filter((order) => order.out_order_state_code === AUDITED)
      .filter((order) => isBetween(order.out_branch_num, order.in_branch_num, centreNum, store))
      .map((order) => movedLines('transfer_out', order.out_order_audit_time, order.out_order_details)),
    ...inOrders
      .all()
      .filter((order) => order.in_order_state_code === AUDITED)
      .filter((order) => isBetween(order.in_branch_num, order.out_branch_num, centreNum, store))
      .map((order) => movedLines('transfer_in', order.in_order_audit_time, order.in_order_details)),
  ].flat();

function rowOf(group_name: string, lines: readonly MovedLine[]): DistributionGroupRow {
  const total = (kind: MovedLine['kind'], field: 'item_money' | 'item_qty') =>
    lines.filter((one) => one.kind === kind).reduce((sum, { line }) => plus(sum, textOf(line[field])), '0');
  const [sentMoney, returnedMoney] = [total('transfer_out', 'item_money'), total('transfer_in', 'item_money')];
  const [sentQuantity, orderedQuantity] = [total('transfer_out', 'item_qty'), total('request', 'item_qty')];
  return {
    group_name,
    distribution_money: minus(sentMoney, returnedMoney),
    transfer_out_money: sentMoney,
    transfer_in_money: returnedMoney,
    request_money: total('request', 'item_money'),
    transfer_out_qty: sentQuantity,
    transfer_in_qty: total('transfer_in', 'item_qty'),
    request_qty: orderedQuantity,
    transfer_out_rate: num(orderedQuantity).isZero() ? '0' : dividedBy(sentQuantity, orderedQuantity, 4),
  };
}
const grouped = (lines: readonly MovedLine[], by: (one: MovedLine) => string): DistributionGroupRow[] =>
  [...new Set(lines.map(by))].toSorted().map((name) =>
    rowOf(
      name,
      lines.filter((one) => by(one) === name),
    ),
  );

on(getChainDistributionAnalysis, ({ branch_num, date_from, date_to }) => {
  const branch = branchNumbered(branch_num) ?? refuse('分店不存在');
  if (!date_from || date_from > date_to) return refuse('日期范围不正确');
  const lines = (
    branch.branch_rdc ? documentsOf(branch.branch_num) : documentsOf(centre?.branch_num ?? '', branch.branch_num)
  ).filter(({ day }) => day >= date_from && day <= date_to);
  return {
    date_group_detail_list: grouped(lines, ({ day }) => day),
    item_group_detail_list: grouped(lines, ({ line }) => goodsOf(textOf(line.item_num))?.typeName ?? '无类别'),
  };
});
