// Receipts that were made from a purchase order before: the user is asked, so that its goods don't come into stock twice.
import { confirm } from '@/components/dialogs';
import { type ApiResult, dataIn, mapRows, success } from '@/core/server/http';
import { joinNames, t } from '@/core/texts';
import type { Preparation } from '@/machines/documents/description';
import type { PurchaseOrder } from './api';
import { getReceiveOrders, readPurchaseOrder, type ReceiveOrder } from './receiveApi';

/** Their numbers. Receipts that were deleted meanwhile aren't found: there is nothing to ask about them. */
export async function numbersOfReceipts({
  purchase_receive_list: receipts = [],
}: Pick<PurchaseOrder, 'purchase_receive_list'>): Promise<ApiResult<readonly (string | undefined)[]>> {
  if (!receipts.length) return success({ data: [] });
  const response = await getReceiveOrders({
    id_list: receipts.map(({ receive_order_id }) => receive_order_id),
    with_detail_is: true,
    sort_order: 'CREATED_DESC',
    date_type: 'CREATED_DATE',
    limit: 1000,
    offset: 0,
  });
  return mapRows(response, (rows) => rows.map(({ order_no }) => order_no));
}
export const wantsAnother = async (no: string, numbers: readonly (string | undefined)[]): Promise<boolean> =>
  !numbers.length || confirm([t('order_has_receipts', { no, receipts: joinNames(numbers) })]);

/** For a new receipt: its draft may have waited while a colleague received the same order. */
export async function askIfReceived(receipt: ReceiveOrder): Promise<Preparation<ReceiveOrder> | undefined> {
  const { id, purchase_receive_list: [from] = [], known_receipts: known = [] } = receipt;
  const latest = !id && from ? dataIn(await readPurchaseOrder(from.purchase_order_id)) : undefined;
  const added = latest?.purchase_receive_list?.filter((one) => !known.includes(one.receive_order_id)) ?? [];
  const numbers = dataIn(await numbersOfReceipts({ purchase_receive_list: added })) ?? [];
  if (from && !(await wantsAnother(from.purchase_order_no, numbers))) return undefined;
  const known_receipts = [...known, ...added.map((one) => one.receive_order_id)];
  return { applyTo: (current) => (added.length ? { ...current, known_receipts } : current) };
}
