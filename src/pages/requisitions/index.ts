// What other features may use: transfers are made from requisitions.
export { getRequestOrderListByTransferOut, type Requisition } from './api';
