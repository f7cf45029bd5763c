// Receipts that were made from a purchase order before: the user is asked, so that its goods don't come into stock twice.
import { whileLoading } from '@/components/calls';
import { confirm } from '@/components/dialogs';
import { type ApiResult, dataIn, rowsIn, success } from '@/core/server/http';
import { joinNames, t } from '@/core/texts';
import type { Preparation } from '@/machines/documents/description';
import type { PurchaseOrder } from './api';
import { getReceiveOrders, readPurchaseOrder, type ReceiveOrder } from './receiveApi';

/** Whether the user wants one more receipt of the order. */
export async function wantsAnother(
  no = '',
  receipts: NonNullable<PurchaseOrder['purchase_receive_list']>,
): Promise<ApiResult<boolean>> {
  const query = {
    id_list: receipts.map(({ receive_order_id }) => receive_order_id),
    with_detail_is: true,
    sort_order: 'CREATED_DESC',
    date_type: 'CREATED_DATE',
    limit: 1000,
    offset: 0,
  };
  const response = await whileLoading(getReceiveOrders(query));
  if (response.isFail()) return response;
  const numbers = rowsIn(response).map(({ order_no }) => order_no);
  // Receipts that were deleted meanwhile aren't found: there is nothing to ask about them.
  const question = t('order_has_receipts', { no, receipts: joinNames(numbers) });
  return success({ data: !numbers.length || (await confirm([question])) });
}
/** For a new receipt: it may have waited while a colleague received the same order. */
export async function askIfReceived(receipt: ReceiveOrder): Promise<Preparation<ReceiveOrder> | undefined> {
  const { purchase_receive_list: [from] = [], known_receipts = [] } = receipt;
  const order = from && dataIn(await whileLoading(readPurchaseOrder(from.purchase_order_id)));
  const added = order?.purchase_receive_list?.filter((one) => !known_receipts.includes(one.receive_order_id));
  const wanted = added?.length ? dataIn(await wantsAnother(from?.purchase_order_no, added)) : true;
  return wanted === false ? undefined : { applyTo: (current) => current };
}
