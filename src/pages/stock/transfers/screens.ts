import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import { screensOf } from '@/machines/documents/screensOf';
import type { TransferLine, TransferOut } from './api';
import { transferIn } from './transferIn';
import type { TransferIn, TransferInLine } from './transferInApi';
import { transferOut } from './transferOut';

const opened: Documents<TransferOut, TransferLine> = documentsOf(transferOut);
export const transfersOut = screensOf(opened);
const openedIn: Documents<TransferIn, TransferInLine> = documentsOf(transferIn);
export const transfersIn = screensOf(openedIn);
export { warehouseTransfers } from './warehouseTransfers';
export { SendingStore, SendingStores } from './SenderChoice';
export { ReceivingStore, ReceivingStores } from './StoreChoice';
export { AddTransferOutOrderSelectOrderForm } from './FromRequisitions';
export { SelectTransferOutOrder } from './FromTransfers';
export { ChangeReplaceProduct } from './ChangeReplaceProduct';
