import { whileLoading } from '@/components/calls';
import { dataIn } from '@/core/server/http';
import { joinNames, t } from '@/core/texts';
import { auditSeveral } from '@/machines/documents/operations/auditSeveral';
import { batchAuditTransferOutOrder, getTransferOutOrderDetail, type TransferOut } from './api';
import { findSurplus } from './surplus';

const requisitionsOf = ({ request_transfer_out_list: links = [] }: TransferOut): string[] =>
  links.map(({ request_order_no }) => request_order_no);
/** Names transfers that together send more than their common requisition still needs. Others would take too many calls. */
export async function warnOfSurplus(orders: readonly TransferOut[]): Promise<string[]> {
  const warnings = [...new Set(orders.flatMap(requisitionsOf))].map(async (requisition) => {
    const sharing = orders.filter((order) => requisitionsOf(order).includes(requisition));
    if (sharing.length < 2) return [];
    const responses = await whileLoading(Promise.all(sharing.map(({ id = '' }) => getTransferOutOrderDetail(id))));
    const goods = await findSurplus(responses.flatMap((response) => dataIn(response) ?? []));
    if (!goods.length) return [];
    const names = joinNames(sharing.map(({ order_no = '' }) => order_no));
    return `${names}\n${t('more_than_unsent', { goods: joinNames(goods) })}`;
  });
  return [...new Set((await Promise.all(warnings)).flat())];
}
export const batchAudit = auditSeveral({
  call: (transfer_out_order_id_list, account_id) =>
    batchAuditTransferOutOrder({ account_id, transfer_out_order_id_list }),
  appLog: '审核调出单确认',
});
