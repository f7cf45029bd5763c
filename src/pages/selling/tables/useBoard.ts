import { useCallback, useMemo, useRef, useState } from 'react';
import { reasonOf } from '@/components/calls';
import { useOnChange } from '@/components/useOnChange';
import { useLocationId } from '@/core/rights/user';
import { rowsIn } from '@/core/server/http';
import { prefetchable } from '@/core/server/prefetchable';
import { watchSession } from '@/core/server/session';
import { store, useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { useInterval } from '@/machines/lists/useInterval';
import { getTableDetail, type TableOrder, type Zone } from './api';
import { withNewOrders } from './openTableOnce';
import { findOrphanedDishes, type OrphanedDishes } from './orphanedDishes';
import { deleteStoreShoppingCart, getAllStoreShoppingCart } from './savedCarts';
import { boardOf, isComplete, ordersAt, tablesIn } from './seating';
import { useOrderNews } from './useOrderNews';

/** The tables of this store. */
export const storeZones = prefetchable(() => getTableDetail({ location_id: store.getState().user.location_id ?? '' }));

interface Seating {
  /** When the app began to read it. */
  requestedAt: number;
  zones: readonly Zone[];
  orders: readonly TableOrder[];
  carts: Awaited<ReturnType<typeof getAllStoreShoppingCart>>;
}
/** The tables of the store with their orders, and the unsent dishes of orders that have ended. */
export function useBoard() {
  const location_id = useLocationId();
  const [seating, setSeating] = useState<Seating>();
  const board = useMemo(() => seating && boardOf(seating.zones, seating.orders, t('all'), seating.carts), [seating]);
  /** Why the tables can't be read. */
  const [why, setWhy] = useState<string>();
  const [orphaned, setOrphaned] = useState<readonly OrphanedDishes[]>([]);
  /** The numbers of the last request, and of the one that is shown: an answer to an earlier one is dropped. */
  const requests = useRef({ last: 0, shown: 0 });

  const readOrders = useCallback(
    async (request: number, { requestedAt, zones }: Pick<Seating, 'requestedAt' | 'zones'>) => {
      const isSessionOver = watchSession();
      const isOutdated = () => isSessionOver() || request < requests.current.shown;
      const cartsBefore = await getAllStoreShoppingCart();
      const response = await ordersAt(location_id, tablesIn(zones));
      const carts = await getAllStoreShoppingCart();
      if (isOutdated()) return;
      if (response.isFail()) return setWhy(reasonOf(response.fail()));
      requests.current.shown = request;
      const orders = withNewOrders(rowsIn(response), requestedAt);
      setSeating({ requestedAt, zones, orders, carts });

      if (!isComplete(rowsIn(response))) return;
      const openIds = new Set(orders.map(({ id }) => id));
      // Carts from before the call only: an order that was opened since isn't in the answer.
      const endedIds = [...carts.keys()].filter((id) => cartsBefore.has(id) && !openIds.has(id));
      const orphanedDishes = await findOrphanedDishes({ openOrders: orders, carts, endedIds });
      if (!orphanedDishes || isOutdated()) return;
      setOrphaned(orphanedDishes);
      const orphanedIds = new Set(orphanedDishes.map(({ orderId }) => orderId));
      for (const id of endedIds) if (!orphanedIds.has(id)) void deleteStoreShoppingCart(id);
    },
    [location_id],
  );
  const reload = useCallback(async () => {
    const request = (requests.current.last += 1);
    const requestedAt = Date.now();
    // A table that was just opened here would look free until the answer.
    setSeating((current) => current && { ...current, orders: withNewOrders(current.orders, current.requestedAt) });
    const response = await storeZones.read();
    // Nobody waits for the orders: on a bad line the refresh button would be blocked until the call is given up.
    if (response.isSuccess()) void readOrders(request, { requestedAt, zones: rowsIn(response) });
    else setWhy(reasonOf(response.fail()));
  }, [readOrders]);

  useOnChange(
    useAppInfo(({ overBooking }) => overBooking.refreshFlag),
    () => void reload(),
  );
  useInterval(() => void reload(), 10_000, { whileCovered: true });
  useOrderNews(({ message_type = '' }) => {
    if (['OPEN', 'UPDATE', 'CANCEL', 'CHECK_OUT'].includes(message_type)) void reload();
  });
  return { board, why, orphaned, reload };
}
