// What production storage uses up: by the recipes of its products, or as somebody has corrected it.
import { dividedBy, plus } from '../src/core/numbers';
import type {
  MaterialLine,
  MaterialShare,
  ProcessedLine,
  ProduceStorageOrder,
} from '../src/pages/stock/production/records';
import { refuse } from './core/router';
import { costAt, goodsOf, stockAt } from './core/stock';
import { variantOf } from './goods';
import { lineOf } from './seed/documents';
import { recipeOf } from './seed/recipes';

type Storehouse = Partial<Pick<ProduceStorageOrder, 'storehouse_num' | 'storehouse_name'>>;
interface Unit {
  use_unit: string;
  use_unit_rate: string;
}
/** What else goes into one unit of every product: gas and hands. */
const OTHER_COST = '0.25';

const sumOf = (
  shares: readonly MaterialShare[],
  field: 'theory_base_qty' | 'use_unit_qty' | 'base_unit_qty' | 'assist_unit_qty',
) => shares.reduce((all, share) => plus(all, share[field]), '0');
/** A material with today's stock and cost. */
function materialLine(id: string, storehouse: Storehouse, shares: MaterialShare[], unit?: Unit): MaterialLine {
  const goods = goodsOf(id) ?? refuse('物品不存在');
  const { use_unit, use_unit_rate } = unit ?? { use_unit: goods.base, use_unit_rate: '1' };
  const stock_qty = stockAt(id, storehouse.storehouse_num);
  const theory_base_qty = sumOf(shares, 'theory_base_qty');
  return {
    ...lineOf(
      { ...goods, unit: use_unit, rate: Number(use_unit_rate), cost: costAt(goods, storehouse.storehouse_num ?? 0) },
      sumOf(shares, 'use_unit_qty'),
    ),
    base_unit_qty: sumOf(shares, 'base_unit_qty'),
    assist_unit_qty: sumOf(shares, 'assist_unit_qty'),
    item_type_name: goods.typeName,
    product_variant_psi: variantOf(goods).product_variant_psi,
    theory_base_qty,
    theory_use_qty: dividedBy(theory_base_qty, use_unit_rate),
    stock_qty,
    stock_use_qty: dividedBy(stock_qty, use_unit_rate),
    stock_status: Number(stock_qty) > 0 ? '充足' : '短缺',
    storehouse_num: storehouse.storehouse_num,
    storehouse_name: storehouse.storehouse_name,
    material_detail_list: shares,
  };
}
const byMaterial = (storehouse: Storehouse, rows: readonly (MaterialShare & { unit?: Unit })[]): MaterialLine[] =>
  [...new Set(rows.map((row) => row.material_product_variant_id ?? ''))].map((id) => {
    const group = rows.filter((row) => row.material_product_variant_id === id);
    return materialLine(
      id,
      storehouse,
      group.map(({ unit: _unit, ...share }) => share),
      group[0]?.unit,
    );
  });

export const byRecipe = (order: Storehouse & { id?: string; produce_storage_order_detail_list: ProcessedLine[] }) =>
  byMaterial(
    order,
    order.produce_storage_order_detail_list.flatMap((product) =>
      recipeOf(product.product_variant_id, product.base_unit_qty).map(({ material: { id }, count }) => ({
        finished_product_variant_id: product.product_variant_id,
        material_product_variant_id: id,
        order_id: order.id ?? '',
        product_title: product.product_title,
        product_variant_title: product.product_variant_title,
        item_code: product.item_code,
        theory_base_qty: count,
        theory_use_qty: count,
        use_unit_qty: count,
        base_unit_qty: count,
        assist_unit_qty: '0',
        finished_product_other_cost: OTHER_COST,
      })),
    ),
  );
/** A stored order has a row for each share of a material. */
export type StoredShare = Omit<MaterialLine, 'material_detail_list'> & MaterialShare;
export const sharesOf = (materials: readonly MaterialLine[]): StoredShare[] =>
  materials.flatMap(({ material_detail_list = [], ...line }) =>
    material_detail_list.map((share) => ({ ...line, ...share, product_title: line.product_title })),
  );
export const asStored = (
  order: Storehouse & { id?: string; produce_storage_order_detail_list: ProcessedLine[] },
  rows: readonly StoredShare[],
): MaterialLine[] =>
  byMaterial(
    order,
    rows.map((row) => {
      const processed = order.produce_storage_order_detail_list.find(
        (product) => product.product_variant_id === row.finished_product_variant_id,
      );
      return {
        finished_product_variant_id: row.finished_product_variant_id,
        material_product_variant_id: row.product_variant_id,
        order_id: order.id,
        product_title: processed?.product_title,
        product_variant_title: processed?.product_variant_title,
        item_code: processed?.item_code,
        theory_base_qty: row.theory_base_qty,
        theory_use_qty: row.theory_use_qty,
        use_unit_qty: row.use_unit_qty,
        base_unit_qty: row.base_unit_qty,
        assist_unit_qty: row.assist_unit_qty,
        finished_product_other_cost: row.finished_product_other_cost,
        unit: row,
      };
    }),
  );
