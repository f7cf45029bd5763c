// When a colleague pays, merges or cancels an order, dishes may still wait on this phone to be sent to it. The tables'
// page shows these orphaned dishes until the user decides what becomes of them.
import { rowsIn } from '@/core/server/http';
import { perSession } from '@/core/server/session';
import { type CartOrder, INIT_ORDER } from '@/core/store/carts';
import type { TableOrder } from './api';
import { readOrder } from './changeOrder';
import { withoutSentDishes } from './dishes';
import { getOutRefCartId } from './tableTransfers';

export interface OrphanedDishes {
  /** The order that they were chosen for, which has ended. */
  orderId: string;
  title: string;
  lines: CartOrder['detail_list'];
  /** The orders in which some of the dishes may have arrived. */
  orders: readonly TableOrder[];
  /** The order that has the other dishes of the ended one now. */
  mergedInto?: string;
}

/** The dishes that orders had when they were last seen open: they show into which order one was merged. */
const lastDishIds = new Map<string, readonly string[]>();
perSession(() => lastDishIds.clear());

/** Undefined: the ended orders can't be read, so nobody knows yet which dishes have arrived. */
export async function findOrphanedDishes({
  openOrders,
  carts,
  endedIds,
}: {
  openOrders: readonly TableOrder[];
  carts: ReadonlyMap<string, { order: CartOrder }>;
  /** The orders of carts that aren't open any more. */
  endedIds: readonly string[];
}): Promise<readonly OrphanedDishes[] | undefined> {
  for (const order of openOrders) if (carts.has(order.id)) lastDishIds.set(order.id, getOutRefCartId(order));
  const responses = await Promise.all(endedIds.map(readOrder));
  if (responses.some((response) => response.isFail())) return undefined;
  return endedIds.flatMap((orderId, index) => {
    const endedOrder = responses[index] && rowsIn(responses[index])[0];
    // If the order was merged, another one has the dishes that arrived.
    const orders = endedOrder ? [endedOrder, ...openOrders] : openOrders;
    const lines = findUnsent(orders, carts.get(orderId)?.order);
    if (!lines.length) return [];
    const title = [endedOrder?.location_table_title, endedOrder?.take_no].filter(Boolean).join(' ') || orderId;
    return [{ orderId, title, lines, orders, mergedInto: findMerged(orderId, openOrders)?.id }];
  });
}
/** The dishes of a cart that none of the orders has: some may have arrived although their answer got lost. */
export function findUnsent(orders: readonly TableOrder[], cart = INIT_ORDER): CartOrder['detail_list'] {
  const { detail_list: lines, sent } = cart;
  const arrivedIds = new Set(orders.flatMap(({ detail_list = [] }) => detail_list.map((line) => line.out_ref_cart_id)));
  const hasArrived = sent?.body.cart_item_list.some(({ out_ref_cart_id }) => arrivedIds.has(out_ref_cart_id));
  if (!sent || !hasArrived) return lines;
  return withoutSentDishes(cart, sent.created) ?? lines;
}
const findMerged = (endedId: string, openOrders: readonly TableOrder[]): TableOrder | undefined => {
  const dishIds = lastDishIds.get(endedId) ?? [];
  return openOrders.find((order) => {
    const dishIdsNow = new Set(getOutRefCartId(order));
    return dishIds.length > 0 && dishIds.every((id) => dishIdsNow.has(id));
  });
};
