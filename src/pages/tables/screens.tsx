import { withTableConfig } from '@/components/selling/withConfig';
import { soon } from '@/components/soon';
import type { CartLine, Checkout as Bill } from '@/core/records/sale';
import type { Table, TableOrder } from './api';
import { needing } from './needing';
import * as opening from './OpenTable';
import * as picker from './SelectTable';
import * as tables from './Tables';
import * as dishes from './TransferDetail';

/** Where dishes go: to an order at a table, or to a reservation, which stands in the table's place. */
export interface Sitting {
  table: Pick<Table, 'id' | 'title'> & Partial<Table> & { reserve_id?: string };
  order: Partial<TableOrder>;
  from?: '' | 'reserve';
}
export const OverBookingMain = withTableConfig(tables.OverBookingMain);
export const TableOpen = needing(['table'], withTableConfig(opening.TableOpen));
export const ShoppingCart = soon<Sitting>();
export const ShoppingCartSearch = soon();
export const ConfirmOrder = soon<Sitting>();
export const EditChosenProducts = soon<{ detail: CartLine; index: number; from?: Sitting['from'] }>();
export const BookingSuccess = soon<{ title: string; content: string } & Pick<Sitting, 'table' | 'order'>>();
export const OverBookBillDetail = soon<{ table: Table; order: TableOrder }>();
export const SelectTable = needing(['currTable', 'currOrder'], withTableConfig(picker.SelectTable));
export const SelectTransferDetail = needing(['currTable', 'currOrder'], dishes.SelectTransferDetail);
export const Checkout = soon<{ checkoutInfo: Bill; paymentInit?: string }>();
export const CashPay = soon<{ checkoutInfo: Bill; onBackRefresh?: () => void }>();
