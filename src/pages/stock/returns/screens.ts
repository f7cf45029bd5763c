import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import { screensOf } from '@/machines/documents/screensOf';
import type { ReturnOrderLine, ReturnOrder } from './api';
import { returnOrder } from './returnOrder';

const opened: Documents<ReturnOrder, ReturnOrderLine> = documentsOf(returnOrder);
export const returns = screensOf(opened);
export { AddReturnOrderSelectReceviveOrder } from './ReceiptPicker';
