// Purchase orders, purchase templates and the prices that were paid.
import { times } from '../src/core/numbers';
import type { Line } from '../src/machines/documents/description';
import {
  abandonPurchaseOrder,
  getLastPurchasingPrice,
  type PurchaseOrder,
  purchaseOrderCalls,
  purchaseOrderTemplateList,
} from '../src/pages/stock/purchasing/api';
import { keepDocuments } from './core/documents';
import { listOf, on, refuse } from './core/router';
import { goodsOf, paidPrices } from './core/stock';
import { suppliers } from './seed/chain';

const RECEIVED = {
  PENDING_RECEIPT: '未收货',
  PARTIAL_RECEIPT: '部分收货',
  RECEIPT_COMPLETED: '已收货',
  RECEIPT_ABANDONMENT: '已中止',
} as const;
type Received = keyof typeof RECEIVED;

const twoGifts = ({ use_unit_rate }: Line) => ({
  gift_use_unit_qty: '2',
  gift_base_unit_qty: times(2, use_unit_rate),
});
/** These goods come from their main supplier only. */
const BOUND = new Set(['舟山带鱼段']);
export const fromOtherSupplier = (supplier: string, lines: readonly Line[]): Line[] =>
  lines.filter(({ product_variant_id: id }) => {
    const item = goodsOf(id);
    return item && BOUND.has(item.name) && item.supplier !== supplier;
  });
export const purchaseOrders = keepDocuments<PurchaseOrder>({
  calls: purchaseOrderCalls,
  prefix: 'CG',
  linesOf: (order) => order.purchase_order_detail_list,
  storeFields: ['location_id', 'receive_location_id'],
  createSeed: (generate) =>
    generate(
      ({ at, head, place, supplier, day, soon, supplierLines }) => ({
        ...place,
        ...supplier,
        transfer_type: 'NORMAL',
        receive_location_id: place.location_id,
        purchased_at: day,
        expected_deliver_at: soon,
        source: 'APP',
        receipt_status_name:
          head.state_code === 20 ? ['未收货', '部分收货', '已收货'][Math.floor(at / 8) % 3] : undefined,
        purchase_order_detail_list: supplierLines.map((line, n) =>
          at % 5 || n ? line : { ...line, ...twoGifts(line) },
        ),
      }),
      80,
    ),
  searchText: (order) =>
    `${order.supplier_name} ${order.purchase_order_detail_list.map((line) => line.product_title).join()}`,
  dateFields: {
    PURCHASED_AT: 'purchased_at',
    EXPECTED_DELIVER_AT: 'expected_deliver_at',
  },
  validate: (order) => (!order.supplier_id ? '请选择供应商' : !order.location_id ? '请选择采购门店' : undefined),
  findRejectedGoods: (order) => fromOtherSupplier(order.supplier_id, order.purchase_order_detail_list),
  onAudited: (order) => setReceived(order, 'PENDING_RECEIPT'),
  name: '采购订单',
  completedText: (order) =>
    isReceived(order, 'RECEIPT_COMPLETED')
      ? '已全部收货'
      : isReceived(order, 'RECEIPT_ABANDONMENT')
        ? '已中止'
        : undefined,
  // Nothing of it has come.
  toCopy: (order) => ({
    ...order,
    receipt_status: undefined,
    receipt_status_name: undefined,
    purchase_receive_list: undefined,
    purchase_order_detail_list: order.purchase_order_detail_list.map((line) => ({
      ...line,
      receive_use_unit_qty: undefined,
      receive_base_unit_qty: undefined,
    })),
  }),
  reversalObjection: (order) => (hasArrived(order) ? '该采购订单已有收货单，请先反审核并删除收货单' : undefined),
  matches: (order, query) => {
    const states = listOf(query.receipt_status_list) as Received[];
    return !states.length || (order.state_code === 20 && isReceived(order, ...states));
  },
});
const hasArrived = (order: PurchaseOrder): boolean =>
  Boolean(order.purchase_receive_list?.length) || isReceived(order, 'PARTIAL_RECEIPT', 'RECEIPT_COMPLETED');
/** How far an order has been received. */
export const setReceived = (order: PurchaseOrder, receipt_status: Received): void =>
  void Object.assign(order, { receipt_status, receipt_status_name: RECEIVED[receipt_status] });
export const isReceived = (order: PurchaseOrder, ...states: Received[]): boolean =>
  states.some((state) => RECEIVED[state] === order.receipt_status_name);
on(abandonPurchaseOrder, ({ id }) => {
  const order = purchaseOrders.inState(id, 20);
  if (isReceived(order, 'RECEIPT_COMPLETED', 'RECEIPT_ABANDONMENT')) refuse('该采购订单已收货或已中止');
  setReceived(order, 'RECEIPT_ABANDONMENT');
  return {};
});

on(purchaseOrderTemplateList, ({ location_id }) =>
  location_id === 's2'
    ? []
    : [
        { id: 't2', name: '早市叶菜', purchase_template_detail_id_list: ['v1', 'v2', 'v3'] },
        { id: 't1', name: '周末乳品', purchase_template_detail_id_list: ['v10', 'v11', 'v12'] },
      ],
);

on(getLastPurchasingPrice, (query) => {
  const places = listOf(query.location_id_list);
  return paidPrices()
    .filter(
      ({ variant, location }) =>
        listOf(query.item_variant_id_list).includes(variant) && (!places.length || places.includes(location)),
    )
    .map((row) => ({ ...row, supplier_name: suppliers.find(({ id }) => id === row.supplier)?.name ?? '' }));
});
