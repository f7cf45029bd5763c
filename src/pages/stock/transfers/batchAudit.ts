import { auditSeveral } from '@/machines/documents/operations/auditSeveral';
import { batchAuditTransferOutOrder } from './api';

export const batchAudit = auditSeveral({
  call: (transfer_out_order_id_list, account_id) =>
    batchAuditTransferOutOrder({ account_id, transfer_out_order_id_list }),
  appLog: '审核调出单确认',
});
