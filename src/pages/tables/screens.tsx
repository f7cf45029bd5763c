import { soon } from '@/components/soon';
import type { CartLine, Checkout as Bill } from '@/core/records/sale';
import type { Table, TableLine, TableOrder } from './api';

/** Where dishes go: to an order at a table, or to a reservation, which stands in the table's place. */
export interface Sitting {
  table: Pick<Table, 'id' | 'title'> & Partial<Table> & { reserve_id?: string };
  order: Partial<TableOrder>;
  from?: '' | 'reserve';
}
export type TransferCommand = 'TRANSFER_ORDER' | 'TRANSFER_DETAIL' | 'MERGE_ORDER';
export const OverBookingMain = soon();
export const TableOpen = soon<{ table: Table; type?: 'new' | 'edit'; order?: TableOrder }>();
export const ShoppingCart = soon<Sitting>();
export const ShoppingCartSearch = soon();
export const ConfirmOrder = soon<Sitting>();
export const EditChosenProducts = soon<{ detail: CartLine; index: number; from?: Sitting['from'] }>();
export const BookingSuccess = soon<{ title: string; content: string } & Pick<Sitting, 'table' | 'order'>>();
export const OverBookBillDetail = soon<{ table: Table; order: TableOrder }>();
export const SelectTable = soon<{
  command: TransferCommand;
  currTable: Table;
  currOrder: TableOrder;
  currDetailList?: readonly TableLine[];
}>();
export const SelectTransferDetail = soon<{ currOrder: TableOrder; currTable: Table }>();
export const Checkout = soon<{ checkoutInfo: Bill; paymentInit?: string }>();
export const CashPay = soon<{ checkoutInfo: Bill; onBackRefresh?: () => void }>();
