import { withTableConfig } from '@/components/selling/withConfig';
import { soon } from '@/components/soon';
import type { Checkout as Bill } from '@/core/records/sale';
import type { Table, TableLine, TableOrder } from './api';
import * as confirm from './ConfirmOrder';
import * as cart from './DishCart';
import * as dish from './EditDish';
import { needing } from './needing';
import * as success from './OrderSuccess';

export type TransferCommand = 'TRANSFER_ORDER' | 'TRANSFER_DETAIL' | 'MERGE_ORDER';
export const OverBookingMain = soon();
export const TableOpen = soon<{ table: Table; type?: 'new' | 'edit'; order?: TableOrder }>();
export const ShoppingCart = withTableConfig(needing(['table'], cart.ShoppingCart));
export const ShoppingCartSearch = soon();
export const ConfirmOrder = withTableConfig(needing(['table'], confirm.ConfirmOrder));
export const EditChosenProducts = withTableConfig(needing(['detail'], dish.EditChosenProducts));
export const BookingSuccess = needing(['table'], success.BookingSuccess);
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
