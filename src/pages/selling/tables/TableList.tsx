import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { EmptyState, ErrorState } from '@/components/feedback/EmptyState';
import { TitledPage } from '@/components/page/TitledPage';
import { useNewHour } from '@/core/foreground';
import { useAppNavigation, useBackHandler } from '@/core/navigation';
import { store, useAppInfo } from '@/core/store';
import { recoverOverBooking } from '@/core/store/carts';
import { t } from '@/core/texts';
import { PreLoading } from '@/kit';
import { scaleSize } from '@/kit/units';
import { readTableConfig } from '@/machines/selling/saleConfig';
import { RefreshControl } from '@/platform/RefreshControl';
import type { TableOrder } from './api';
import { moveUnsentDishes } from './dishCart';
import { findUnsent, type OrphanedDishes } from './orphanedDishes';
import { askAboutOrphaned, OrphanedDishesBar } from './OrphanedDishesBar';
import { deleteStoreShoppingCart, getStoreShoppingCart } from './savedCarts';
import type { BoardData, BoardTable } from './seating';
import { TableBoard, TableOrderDrawer } from './TableBoard';
import { useBoard } from './useBoard';
import { useStWssCenterTable } from './useOrderNews';

const EMPTY: BoardData = { zones: [], tables: [] };
/** All tables: from here orders are begun and opened. */
export function OverBookingMain() {
  const { navigate } = useAppNavigation();
  const { board, why, orphaned, reload } = useBoard();
  const [isReading, setReading] = useState(false);
  const [openTable, setOpenTable] = useState<BoardTable>();
  /** Dishes for which the user is choosing another order. */
  const [placing, setPlacing] = useState<OrphanedDishes>();
  const workplace = useAppInfo(({ user }) => ({
    merchant_id: user.merchant?.merchant_id,
    location_id: user.location_id,
  }));
  useStWssCenterTable(workplace);
  useNewHour(() => void readTableConfig()); // this page stays open for days
  const refresh = async () => {
    setReading(true);
    await reload();
    setReading(false);
  };
  const leave = () => {
    store.dispatch(recoverOverBooking());
    navigate('main');
  };
  useBackHandler(leave);

  const addToOrder = async ({ orderId, lines }: OrphanedDishes, table: BoardTable, order: TableOrder) => {
    setPlacing(undefined);
    await moveUnsentDishes({ from: orderId, to: order.id, lines });
    void reload(); // otherwise they would still be offered on the way back
    navigate('overBooking/shoppingCart', { table, order });
  };
  const decideAbout = async (orphan: OrphanedDishes) => {
    // Dishes that were chosen for that order since would otherwise be lost.
    const cart = await getStoreShoppingCart(orphan.orderId);
    const dishes = { ...orphan, lines: findUnsent(orphan.orders, cart?.order) };
    if (!dishes.lines.length) return reload();
    const isMerged = ({ id }: TableOrder) => id === dishes.mergedInto;
    const table = board?.tables.find(({ table_orders }) => table_orders.some(isMerged));
    const order = table?.table_orders.find(isMerged);
    const answer = await askAboutOrphaned(dishes, table?.title);
    if (answer === 'drop') {
      await deleteStoreShoppingCart(dishes.orderId);
      await reload();
    } else if (answer === 'add' && table && order) await addToOrder(dishes, table, order);
    else if (answer === 'add') setPlacing(dishes);
  };
  const startOrder = (table: BoardTable) => navigate('overBooking/tableOpen', { table, type: 'new' });
  return (
    <TitledPage
      title={t('overbook_dine_in')}
      onBack={leave}
      right={
        <Button
          text={t('refresh')}
          busy={isReading}
          onPress={() => void refresh()}
          style={{ height: scaleSize(30), minWidth: scaleSize(52), marginRight: scaleSize(12) }}
        />
      }
    >
      <OrphanedDishesBar
        orphaned={orphaned}
        placing={placing}
        onPress={(dishes) => void decideAbout(dishes)}
        onCancel={() => setPlacing(undefined)}
      />
      <TableBoard
        {...(board ?? EMPTY)}
        isDisabled={placing && (({ table_orders }) => !table_orders.length)}
        onTable={(table) => {
          if (table.table_orders.length) setOpenTable(table);
          else startOrder(table);
        }}
        refreshControl={<RefreshControl refreshing={isReading} onRefresh={() => void refresh()} />}
      >
        {board ? (
          <EmptyState />
        ) : why ? (
          <ErrorState why={why} onRetry={() => void refresh()} />
        ) : (
          <PreLoading loading />
        )}
      </TableBoard>
      {openTable && (
        <TableOrderDrawer
          table={openTable}
          onClose={() => setOpenTable(undefined)}
          onTableOrderPress={(order) => {
            setOpenTable(undefined);
            if (placing) void addToOrder(placing, openTable, order);
            else navigate('overBooking/BillDetail', { table: openTable, order });
          }}
          onAdd={
            placing
              ? undefined
              : () => {
                  setOpenTable(undefined);
                  startOrder(openTable);
                }
          }
        />
      )}
    </TitledPage>
  );
}
