// Goods that would leave twice for one requisition: in several transfers out, or since a colleague has sent them meanwhile.
import { figureText } from '@/components/figures';
import { type Decimal, dividedBy, isPositive, minus, plus } from '@/core/numbers';
import { currentUser } from '@/core/rights/user';
import type { Line } from '@/machines/documents/description';
import { isInPieces, joinLines, linesOf } from '@/machines/documents/lines/lines';
import { findAllByNumber } from '@/machines/documents/list/listOf';
import { lineOf } from '@/machines/documents/open/documentLines';
import type { TransferLine, TransferOut } from './api';
import { sourceFor } from './FromRequisitions';

const countOf = (line: Line | undefined, inPieces: boolean): Decimal =>
  inPieces ? plus(line?.use_unit_qty, line?.gift_use_unit_qty) : plus(line?.base_unit_qty, line?.gift_base_unit_qty);
/**
 * What is more than the requisitions of these transfers still need, such as "苹果汁 3箱". A single transfer may send more
 * on purpose, so it is only checked if part of a requisition was sent before.
 */
export async function findSurplus(orders: readonly TransferOut[]): Promise<string[]> {
  const links = orders.flatMap((order) => order.request_transfer_out_list ?? []);
  const lines = joinLines(orders.flatMap((order) => order.transfer_out_order_detail_list));
  const numbers = [...new Set(links.map(({ request_order_no }) => request_order_no))];
  // One that was sent completely isn't found: the service refuses it.
  const requisitions = await findAllByNumber(sourceFor(orders[0]?.out_location_id ?? ''), numbers, currentUser());
  if (!requisitions.some(({ ship_status }) => orders.length > 1 || ship_status === 'PARTIAL_SHIP')) return [];
  const linesLeft = joinLines<Line>(
    requisitions.flatMap((one) => linesOf({ field: 'request_order_detail_list' }, one)),
  );
  /** Whether the line may replace goods that are still needed, but aren't in these transfers. */
  const mayReplace = ({ virtual_item_id }: TransferLine) =>
    virtual_item_id && linesLeft.some((left) => !lineOf(lines, left.product_variant_id));
  return lines.flatMap((line) => {
    const left = lineOf(linesLeft, line.product_variant_id);
    const isOrdered =
      left ?? (!mayReplace(line) && links.some(({ request_order_id }) => request_order_id === line.order_id));
    const inPieces = isInPieces(line) && (!left || isInPieces(left));
    const surplus = minus(countOf(line, inPieces), countOf(left, inPieces), 4);
    if (!isOrdered || !isPositive(surplus)) return [];
    const count = inPieces ? surplus : dividedBy(surplus, line.use_unit_rate);
    return `${line.product_title} ${figureText(count)}${line.use_unit}`;
  });
}
