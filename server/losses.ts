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
import { keepDocuments } from './core/documents';
import { shorthandOf } from './core/initials';
import { on, pageOf, textOf } from './core/router';
import { catalogue, type StockedGoods, goodsOf, pictureOf } from './core/stock';
import { isWithin } from './itemCategories';
import { reasons, warehouses } from './seed/chain';

const rowOf = (item: StockedGoods): CostedGoods => ({
  product_variant_id: item.id,
  product_title: item.name,
  product_variant_title: item.spec,
  product_variant_image: pictureOf(item),
  base_unit: item.base,
  price: item.cost,
});
on(getProductsList, (query) => {
  const type = textOf(query.product_type_id);
  const text = textOf(query.product_query_name).toLowerCase();
  const rows = catalogue().filter(
    (item) =>
      !item.deleted &&
      (textOf(query.mode) !== 'SHOP' || !item.stopped) &&
      isWithin(item.type, type) &&
      `${item.id} ${item.name} ${item.code} ${item.barcode} ${shorthandOf(item.name)}`.toLowerCase().includes(text),
  );
  return pageOf(query, rows).map(rowOf);
});

const lossReasons = reasons.filter(({ inout_is }) => !inout_is);
const lostGoodsOf = (order: LossOrder) => order.loss_order_detail_list as unknown as LostGoods[];
/** Stores write off what lies in their usual warehouse. */
const usualStorehouse = (store: string) =>
  (
    warehouses.find((warehouse) => warehouse.location_id === store && warehouse.default_storehouse) ??
    warehouses.find((one) => one.location_id === store)
  )?.storehouse_num;
keepDocuments<LossOrder>({
  calls: lossCalls,
  prefix: 'BS',
  linesOf: (order) => order.loss_order_detail_list,
  createSeed: (generate) =>
    generate(({ at, place, day, lines }) => ({
      location_id: place.location_id,
      location_name: place.location_name,
      lossed_at: day,
      reason: lossReasons[at % lossReasons.length]?.reason,
      created_source: 'APP',
      ...totals(lines),
      loss_order_detail_list: lines.map(
        ({ product_variant_id, base_unit_price, base_unit_qty, detail_money }): LostGoods => ({
          ...rowOf(goodsOf(product_variant_id) as StockedGoods),
          order_detail_price: base_unit_price,
          base_unit_qty,
          order_detail_money: detail_money,
        }),
      ) as unknown as LossLine[],
    })),
  movementKinds: ['adjust_in', 'loss_out'],
  movementsOf: (order) => ({
    store: order.location_id,
    warehouse: usualStorehouse(order.location_id),
    direction: 'out',
    lines: order.loss_order_detail_list,
  }),
  validate: (order) => (order.reason ? undefined : '请选择报损原因'),
  needsStock: true,
  onChanged: (orders) => {
    for (const line of orders.flatMap(lostGoodsOf)) line.has_cost_card = true;
  },
});
