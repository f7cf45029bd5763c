export { EditDocument } from './RemittanceGuide';
export { PaymentRecords } from './PaymentList';
export { PaymentRecordsDetail } from './PaymentDetail';
export { SettleOrder } from './SettlementList';
export { SettleOrderDetail } from './SettlementDetail';
