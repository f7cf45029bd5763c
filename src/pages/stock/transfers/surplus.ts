// Goods of a requisition that a colleague has sent while a transfer out was written for it, too.
import { figureText } from '@/components/figures';
import { type Decimal, dividedBy, isPositive, minus, plus } from '@/core/numbers';
import { currentUser } from '@/core/rights/user';
import type { Line } from '@/machines/documents/description';
import { isInPieces, joinLines, linesOf } from '@/machines/documents/lines/lines';
import { findAllByNumber } from '@/machines/documents/list/listOf';
import { lineOf } from '@/machines/documents/open/documentLines';
import type { TransferOut } from './api';
import { sourceFor } from './FromRequisitions';

const countOf = (line: Line | undefined, inPieces: boolean): Decimal =>
  inPieces ? plus(line?.use_unit_qty, line?.gift_use_unit_qty) : plus(line?.base_unit_qty, line?.gift_base_unit_qty);
/** What is more than its requisitions still need, such as "苹果汁 3箱", if part of them was sent before. */
export async function findSurplus(order: TransferOut): Promise<string[]> {
  const { request_transfer_out_list: links = [], transfer_out_order_detail_list: lines } = order;
  const numbers = links.map(({ request_order_no }) => request_order_no);
  // One that was sent completely isn't found: the service refuses it.
  const requisitions = await findAllByNumber(sourceFor(order.out_location_id), numbers, currentUser());
  if (!requisitions.some(({ ship_status }) => ship_status === 'PARTIAL_SHIP')) return [];
  const linesLeft = joinLines<Line>(
    requisitions.flatMap((one) => linesOf({ field: 'request_order_detail_list' }, one)),
  );
  return lines.flatMap((line) => {
    const left = lineOf(linesLeft, line.product_variant_id);
    // Not added here, nor sent in place of others.
    const isOrdered =
      left ?? (!line.virtual_item_id && links.some(({ request_order_id }) => request_order_id === line.order_id));
    const inPieces = isInPieces(line) && (!left || isInPieces(left));
    const surplus = minus(countOf(line, inPieces), countOf(left, inPieces), 4);
    if (!isOrdered || !isPositive(surplus)) return [];
    const count = inPieces ? surplus : dividedBy(surplus, line.use_unit_rate);
    return `${line.product_title} ${figureText(count)}${line.use_unit}`;
  });
}
