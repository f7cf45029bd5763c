// Goods that stores write off, and what can be written off.
import { totals } from '../src/machines/documents/lines/lines';
import {
  type CostedGoods,
  getProductsList,
  lossCalls,
  type LossLine,
  type LossOrder,
  type LostGoods,
} from '../src/pages/stock/losses/api';
import { on, pageOf, textOf } from './core/answer';
import { keepDocuments } from './core/documents';
import { shorthandOf } from './core/shorthand';
import { catalogue, type Goods, goodsOf, pictureOf } from './core/stock';
import { isWithin } from './itemCategories';
import { reasons, warehouses } from './seed/chain';

const rowOf = (one: Goods): CostedGoods => ({
  product_variant_id: one.id,
  product_title: one.name,
  product_variant_title: one.spec,
  product_variant_image: pictureOf(one),
  base_unit: one.base,
  price: one.cost,
});
on(getProductsList, (query) => {
  const type = textOf(query.product_type_id);
  const text = textOf(query.product_query_name).toLowerCase();
  const rows = catalogue().filter(
    (one) =>
      !one.deleted &&
      (textOf(query.mode) !== 'SHOP' || !one.stopped) &&
      isWithin(one.type, type) &&
      `${one.id} ${one.name} ${one.code} ${one.barcode} ${shorthandOf(one.name)}`.toLowerCase().includes(text),
  );
  return pageOf(query, rows).map(rowOf);
});

const losing = reasons.filter(({ inout_is }) => !inout_is);
const wire = (order: LossOrder) => order.loss_order_detail_list as unknown as LostGoods[];
/** Stores write off what lies in their usual warehouse. */
const usual = (store: string) =>
  (
    warehouses.find((one) => one.location_id === store && one.default_storehouse) ??
    warehouses.find((one) => one.location_id === store)
  )?.storehouse_num;
keepDocuments<LossOrder>({
  calls: lossCalls,
  prefix: 'BS',
  lines: (order) => order.loss_order_detail_list,
  seed: (some) =>
    some(({ at, place, day, lines }) => ({
      location_id: place.location_id,
      location_name: place.location_name,
      lossed_at: day,
      reason: losing[at % losing.length]?.reason,
      created_source: 'APP',
      ...totals(lines),
      loss_order_detail_list: lines.map(
        ({ product_variant_id, base_unit_price, base_unit_qty, detail_money }): LostGoods => ({
          ...rowOf(goodsOf(product_variant_id) as Goods),
          order_detail_price: base_unit_price,
          base_unit_qty,
          order_detail_money: detail_money,
        }),
      ) as unknown as LossLine[],
    })),
  moving: ['adjust_in', 'loss_out'],
  moves: (order) => ({
    store: order.location_id,
    warehouse: usual(order.location_id),
    way: 'out',
    lines: order.loss_order_detail_list,
  }),
  refusal: (order) => (order.reason ? undefined : '请选择报损原因'),
  sends: true,
  changed: (orders) => {
    for (const line of orders.flatMap(wire)) line.has_cost_card = true;
  },
});
