// What other features may use: transfers are made from requisitions.
export { SHIPPED } from './header';
export { getRequestOrderListByTransferOut, type Requisition, requisitionCalls } from './api';
