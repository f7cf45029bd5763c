// Purchase orders, purchase templates and the prices that were paid.
import type { Line } from '../src/components/documents/kind';
import { multiply } from '../src/components/documents/lines/lines';
import { totals } from '../src/components/documents/lines/lines';
import { addDays, formatDate } from '../src/core/dates/values';
import { times } from '../src/core/numbers';
import {
  abandonPurchaseOrder,
  getLastPurchasingPrice,
  type PurchaseLine,
  type PurchaseOrder,
  purchaseOrderCalls,
  purchaseOrderTemplateList,
} from '../src/pages/purchasing/api';
import { listOf, on, refuse } from './core/answer';
import { keepDocuments } from './core/documents';
import { goodsOf, paidPrices } from './core/stock';
import { locations, staff, suppliers, warehouses } from './seed/chain';
import { goods } from './seed/goods';

const RECEIVED = {
  PENDING_RECEIPT: '未收货',
  PARTIAL_RECEIPT: '部分收货',
  RECEIPT_COMPLETED: '已收货',
  RECEIPT_ABANDONMENT: '已中止',
} as const;
type Received = keyof typeof RECEIVED;

export const seedLine = (at: number, count: string): Line => {
  const one = goods[at % goods.length] as (typeof goods)[number];
  const rate = String(one.rate);
  return multiply(
    {
      product_id: one.id,
      product_variant_id: one.id,
      product_title: one.name,
      product_variant_title: one.spec,
      product_variant_barcode: one.barcode,
      product_variant_sku: one.code,
      item_code: one.code,
      item_type_id: one.type,
      memo: '',
      use_unit: one.unit,
      use_unit_rate: rate,
      use_unit_qty: count,
      use_unit_price: '0',
      base_unit: one.base,
      base_unit_qty: '0',
      base_unit_price: one.cost,
      detail_money: '0',
    },
    'goods',
  );
};
function seedOrder(at: number): Partial<PurchaseOrder> {
  const store = locations[2 + (at % 3)];
  const supplier = suppliers[at % suppliers.length];
  const house = warehouses.find(({ location_id }) => location_id === store?.id);
  const day = addDays(new Date(), -Math.floor((60 - at) / 4));
  const purchase_order_detail_list = Array.from({ length: 2 + (at % 4) }, (_, n): PurchaseLine => {
    const line = seedLine(at * 3 + n, String(((at + n) % 9) + 1));
    const tax_rate = goodsOf(line.product_variant_id)?.tax ?? '0';
    return {
      ...line,
      gift_is: false,
      tax_rate,
      show_tax_rate: times(tax_rate, 100),
      gift_use_unit: line.use_unit,
      gift_use_unit_rate: line.use_unit_rate,
      gift_use_unit_qty: at % 5 === 0 && n === 0 ? '2' : '0',
      gift_base_unit_qty: '0',
    };
  });
  const state_code = [20, 20, 30, 10][at % 4] ?? 10;
  const when = `${formatDate(day)} ${String(8 + (at % 10)).padStart(2, '0')}:${String(11 + (at % 40))}:08`;
  return {
    state_code,
    create_location_id: store?.id,
    location_id: store?.id,
    location_name: store?.name,
    supplier_id: supplier?.id,
    supplier_name: supplier?.name,
    storehouse_num: house?.storehouse_num,
    storehouse_name: house?.storehouse_name,
    transfer_type: 'NORMAL',
    purchased_at: `${when.slice(0, 10)} 00:00:00`,
    expected_deliver_at: `${formatDate(addDays(day, 2))} 00:00:00`,
    salesman_staff_id: staff[at % 3]?.id,
    salesman_staff_name: staff[at % 3]?.full_name,
    memo: at % 6 === 1 ? '元旦备货，乳品与叶菜分车配送；到店后先验温度再签收。' : '',
    source: 'APP',
    creator: staff[at % 3]?.full_name,
    created_at: when,
    ...(state_code !== 10 && { auditor: staff[(at + 1) % 3]?.full_name, audited_at: when }),
    receipt_status_name: state_code === 20 ? ['未收货', '部分收货', '已收货'][Math.floor(at / 5) % 3] : undefined,
    purchase_order_detail_list,
    ...totals(purchase_order_detail_list),
  };
}

/** These goods come from their main supplier only. */
const BOUND = new Set(['舟山带鱼段']);
export const fromOtherSupplier = (supplier: string, lines: readonly Line[]): Line[] =>
  lines.filter(({ product_variant_id: id }) => {
    const one = goodsOf(id);
    return one && BOUND.has(one.name) && one.supplier !== supplier;
  });
export const purchaseOrders = keepDocuments<PurchaseOrder>({
  calls: purchaseOrderCalls,
  prefix: 'CG',
  lines: (order) => order.purchase_order_detail_list,
  seed: () => Array.from({ length: 60 }, (_, at) => seedOrder(at)),
  text: (order) =>
    `${order.order_no} ${order.supplier_name} ${order.purchase_order_detail_list.map((line) => line.product_title).join()}`,
  dates: {
    CREATED_DATE: 'created_at',
    AUDIT_DATE: 'audited_at',
    PURCHASED_AT: 'purchased_at',
    EXPECTED_DELIVER_AT: 'expected_deliver_at',
  },
  refusal: (order) => (!order.supplier_id ? '请选择供应商' : !order.location_id ? '请选择采购门店' : undefined),
  stops: (order) => fromOtherSupplier(order.supplier_id, order.purchase_order_detail_list),
  audited: (order) => setReceived(order, 'PENDING_RECEIPT'),
  where: (order, query) => {
    const states = listOf(query.receipt_status_list) as Received[];
    return !states.length || (order.state_code === 20 && isReceived(order, ...states));
  },
});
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
