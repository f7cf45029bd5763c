export { EditDocument } from './EditDocument';
export { PaymentRecords } from './PaymentRecords';
export { PaymentRecordsDetail } from './PaymentRecordsDetail';
export { SettleOrder } from './SettleOrder';
export { SettleOrderDetail } from './SettleOrderDetail';
