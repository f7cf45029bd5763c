import { type PurchaseOrder, purchaseOrderCalls } from '../src/pages/stock/purchasing/api';
import { type ReceiveLine, type ReceiveOrder, receiveOrderCalls } from '../src/pages/stock/purchasing/receiveApi';
import { dataOf, serve } from './core/testServer';

serve('13800000003');

const greens = (use_unit: string, use_unit_rate: string, use_unit_qty: string, base_unit_qty: string) =>
  ({ product_variant_id: 'v1', use_unit, use_unit_rate, use_unit_qty, base_unit_qty }) as ReceiveLine;
const place = { create_location_id: 's1', location_id: 's1', storehouse_num: 30, supplier_id: 'p1' };

test('an order counts in its own unit what came in another', async () => {
  const { id = '' } = await dataOf(
    purchaseOrderCalls.addAndAudit({
      ...place,
      purchase_order_detail_list: [greens('箱', '20', '2', '40')],
    } as PurchaseOrder),
  );
  const receive = (line: ReceiveLine) =>
    receiveOrderCalls.addAndAudit({
      ...place,
      purchase_receive_list: [{ purchase_order_id: id }],
      receive_order_detail_list: [line],
    } as ReceiveOrder);
  const state = async () => {
    const { receipt_status_name, purchase_order_detail_list: lines } = await dataOf(purchaseOrderCalls.read(id));
    return [receipt_status_name, lines[0]?.receive_use_unit_qty];
  };
  const { id: wrong = '' } = await dataOf(receive(greens('袋', '1', '9', '9')));
  expect((await purchaseOrderCalls.antiAudit(id)).isFail()).toBe(true);
  await dataOf(receiveOrderCalls.cancel(wrong));
  await dataOf(purchaseOrderCalls.antiAudit(id)); // as if nothing had come
  await dataOf(purchaseOrderCalls.audit(await dataOf(purchaseOrderCalls.read(id))));
  await dataOf(receive(greens('袋', '1', '5', '5')));
  expect(await state()).toEqual(['部分收货', '0.25']);
  await dataOf(receive(greens('袋', '1', '35', '35')));
  expect(await state()).toEqual(['已收货', '2']);
});
