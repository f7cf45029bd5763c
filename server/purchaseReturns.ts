// Purchase returns: their goods leave the warehouse for good.
import type { Query } from '../src/core/server/http';
import type { ReceiveOrder } from '../src/pages/stock/purchasing/receiveApi';
import {
  getGoodsCostPriceList,
  getReceiveOrderListByReturn,
  type Receipt,
  type ReturnOrder,
  returnOrderCalls,
} from '../src/pages/stock/returns/api';
import { keepDocuments } from './core/documents';
import { fulfil } from './core/fulfilment';
import { listOf, on, pageOf } from './core/router';
import { costOf } from './core/stock';
import { receipts } from './purchaseReceipts';
import { fromOtherSupplier } from './purchasing';

const returns = keepDocuments<ReturnOrder>({
  calls: returnOrderCalls,
  prefix: 'TH',
  linesOf: (order) => order.return_order_detail_list,
  createSeed: (generate) =>
    generate(({ place, supplier, day, payday, supplierLines }) => ({
      ...place,
      ...supplier,
      returned_at: day,
      expected_pay_date: payday,
      source: 'APP',
      return_order_detail_list: supplierLines,
    })),
  movementKinds: ['purchase_in', 'return_out'],
  movementsOf: (order) => ({
    store: order.location_id,
    warehouse: order.storehouse_num,
    direction: 'out',
    lines: order.return_order_detail_list,
  }),
  name: '采购退货单',
  sourceIdsOf: (order) => (order.receive_return_list ?? []).map(({ receive_order_id: id = '' }) => id),
  validate: refusalOfSource,
  needsStock: true,
  findRejectedGoods: (order) => fromOtherSupplier(order.supplier_id, order.return_order_detail_list),
});
on(getGoodsCostPriceList, (query) =>
  listOf(query.product_variant_id_list).map((product_variant_id) => ({
    product_variant_id,
    inventory_price: costOf(product_variant_id, query.storehouse_num_list),
  })),
);

/** What of the receipts was paid for and has not gone back yet. */
function returnable(sources: readonly ReceiveOrder[]): ReceiveOrder[] {
  const paidLines = (receipt: ReceiveOrder) => receipt.receive_order_detail_list.filter(({ gift_is }) => !gift_is);
  const fulfilment = fulfil(
    sources.map((receipt) => ({ id: receipt.id ?? '', lines: paidLines(receipt) })),
    [...returns.all().values()]
      .filter(({ state_code }) => state_code === 20)
      .map((order) => ({
        sourceIds: (order.receive_return_list ?? []).map(({ receive_order_id: id = '' }) => id),
        lines: order.return_order_detail_list,
      })),
  );
  return sources.flatMap((receipt) => {
    const remaining = fulfilment.linesLeft(receipt.id ?? '', paidLines(receipt));
    const gifts = receipt.receive_order_detail_list.filter(({ gift_is }) => gift_is);
    return remaining.length ? [{ ...receipt, receive_order_detail_list: [...remaining, ...gifts] }] : [];
  });
}
/** Why a return can't be stored or audited: a copied one may name a receipt whose goods have all gone back. */
function refusalOfSource(order: ReturnOrder, audits: boolean): string | undefined {
  for (const { receive_order_id: id = '', receive_order_no: no = '' } of order.receive_return_list ?? []) {
    const receipt = receipts.find(id);
    if (receipt.location_id !== order.location_id || receipt.supplier_id !== order.supplier_id)
      return `采购收货单${no}不属于该门店和供应商`;
    if (audits && !returnable([receipt]).length) return `采购收货单${no}已全部退货`;
  }
  return undefined;
}
on(getReceiveOrderListByReturn, (query: Query): Receipt[] =>
  pageOf(query, returnable(receipts.matching(query))).map((receipt) => ({
    ...receipt,
    receive_order_detail_list: receipt.receive_order_detail_list.map((line) => ({
      ...line,
      order_id: receipt.id,
      order_no: receipt.order_no,
    })),
  })),
);
