import { screensOf } from '@/machines/documents/screensOf';
import { purchaseOrders } from './openDocuments';

export const orders = screensOf(purchaseOrders);
export { receipts } from './receiptScreens';
export { AddPurchaseOrderProductSelect } from './NewPurchaseOrder';
export { LastPurchasingPriceList } from './LastPurchasingPriceList';
export { ShareOrder } from './ShareOrder';
export { AddReceiveOrderSelectPuchaseOrder } from './PurchaseOrderPicker';
