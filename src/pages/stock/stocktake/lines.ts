// The lines of a stocktake: which goods are counted.
import { Toast } from '@/core/overlay';
import type { User } from '@/core/rights/user';
import { type ApiResult, rowsIn } from '@/core/server/http';
import { t, type TextKey } from '@/core/texts';
import { filterProductModifiedUnit, getUseUnitRateWithAssistIs } from '@/machines/documents/lines/units';
import { newLine, rowsOfAll } from '@/machines/documents/shared';
import { type ChainVariant, getProductVariantsList } from '@/machines/pickers/chainProducts';
import { fromPhone } from '@/machines/pickers/offlineProducts';
import {
  getHaveTransferRecordsProduct,
  getStoreItemRuleList,
  type Stocktake,
  type StocktakeLine,
  type StocktakeType,
} from './api';
import { copyVersion } from './goodsCopy';
import { phoneFilters, readGoods } from './phoneGoods';
import { isCounted, valueCount } from './valuation';

/** The goods of a periodic stocktake, by how often they have to be counted. */
const PERIODS: Partial<Record<StocktakeType, readonly string[]>> = {
  CHECK_BY_DAY: ['DAY'],
  CHECK_BY_WEEK: ['WEEK', 'DAY'],
  CHECK_BY_MONTH: ['MONTH', 'WEEK', 'DAY'],
  OTHER: ['OTHER'],
};
/**
 * Whether the user picks the goods one by one, also with `CHECK_ALL_PRODUCT`, which adds none by itself. Otherwise the
 * header determines them.
 *
 * | `check_order_type`                              | goods                           | an audit books uncounted ones |
 * | ----------------------------------------------- | ------------------------------- | ----------------------------- |
 * | `CHECK_BY_PRODUCT_VARIANT`, `CHECK_ALL_PRODUCT` | picked                          | not at all: their stock stays |
 * | `CHECK_BY_CATEGORY`                             | all of the chosen categories    | as 0                          |
 * | `CHECK_BY_DAY`, `…_WEEK`, `…_MONTH`, `OTHER`    | all that are counted that often | as 0                          |
 */
export const hasPickedGoods = ({ check_order_type: type }: Stocktake): boolean =>
  type !== 'CHECK_BY_CATEGORY' && !(type && PERIODS[type]);
/** Whether a monthly stocktake has more goods: most are counted once a month. */
export const isBelowMonthly = ({ check_order_type: type }: Stocktake): boolean =>
  type === 'CHECK_BY_DAY' || type === 'CHECK_BY_WEEK';

/**
 * The goods that may be counted. `rules`: those that the warehouse keeps. `moved`: those that it has ever received or
 * given out. An empty list sets no limit, so a warehouse where nothing has moved may count all that it keeps.
 *
 * | rules | moved | may be counted   |
 * | ----- | ----- | ---------------- |
 * | -     | -     | all: `undefined` |
 * | A, B  | -     | A, B             |
 * | -     | B, C  | B, C             |
 * | A, B  | B, C  | B                |
 */
export function limitOf(rules: readonly string[], moved: readonly string[]): string[] | undefined {
  if (!moved.length) return rules.length ? [...rules] : undefined;
  const allowed = new Set(rules);
  return rules.length ? moved.filter((id) => allowed.has(id)) : [...moved];
}
/**
 * Reads which goods may be counted in this warehouse. Undefined: that failed, and the user knows. `hasRules`: each
 * warehouse keeps only certain goods.
 */
export async function readLimits(
  order: Stocktake,
  { hasRules }: { hasRules: boolean },
): Promise<Pick<Stocktake, 'limit_ids'> | undefined> {
  const stock = { location_id: order.location_id, storehouse_num: String(order.storehouse_num ?? '') };
  const refuse = (text: TextKey) => void Toast.fail(t(text));
  let rules: string[] = [];
  if (hasRules) {
    const response = await getStoreItemRuleList({ ...stock, limit: 1000, offset: 0, with_item_info: true });
    if (response.isFail()) return refuse('rules_unread');
    rules = rowsIn(response).flatMap((rule) => (rule.storehouse_item_rule_item_list ?? []).map((one) => one.item_id));
  }
  if (order.check_order_scope !== 'HAS_INOUT_RECORD') return { limit_ids: limitOf(rules, []) };
  const response = await getHaveTransferRecordsProduct(stock);
  return response.isSuccess() ? { limit_ids: limitOf(rules, rowsIn(response)) } : refuse('movements_unread');
}

/** A line holds no more than it needs, for each count writes thousands of them to the draft. */
export function newStocktakeLine(variant: ChainVariant, user: User): StocktakeLine {
  const {
    product_variant_psi: _units,
    product_variant_image: _image,
    in_inventory_snapshot: _stock,
    in_inventory_base_snapshot: _base,
    ...line
  } = newLine(variant, user, 'inventory_unit', '0'); // the price comes with the book stock
  return {
    ...line,
    product_id: variant.product_id ?? variant.id,
    use_unit_qty: '',
    use_unit_price: '',
    base_unit_qty: '',
    base_unit_amount: '', // it comes with the price: stock without a price would have no value
    loss_base_unit_price: '',
    profit_base_unit_price: '',
  };
}
/** Makes the lines that the header determines: all of them, or none. */
export const makeLines = (order: Stocktake, user: User): Promise<ApiResult<StocktakeLine[]>> =>
  fromPhone(readAllLines(order, user));
async function readAllLines(order: Stocktake, user: User): Promise<StocktakeLine[]> {
  const { check_order_type: type = 'CHECK_ALL_PRODUCT', product_type_id_list: types = [], limit_ids } = order;
  if ((type === 'CHECK_BY_CATEGORY' && !types.length) || limit_ids?.length === 0) return [];
  const query = {
    ...phoneFilters(order),
    sort_order: 'CREATED_DESC',
    id_list: limit_ids?.join(),
    ...(type === 'CHECK_BY_CATEGORY' ? { product_type_id_list: types.join() } : { check_type: PERIODS[type] }),
  } as const;
  let lines: StocktakeLine[] = [];
  let versionBefore = copyVersion();
  // In parts: to read thousands at once would freeze the screen.
  for (;;) {
    const variants = await readGoods({ ...query, limit: 500, offset: lines.length });
    for (const variant of variants) lines.push(newStocktakeLine(variant, user));
    if (versionBefore !== copyVersion()) {
      // Goods that were stored meanwhile have moved others to another part, so this begins again.
      lines = [];
      versionBefore = copyVersion();
    } else if (variants.length < 500) return lines;
  }
}
/** Replaces the lines by new ones, but keeps what is counted. */
export function keepCounts(newLines: readonly StocktakeLine[], oldLines: readonly StocktakeLine[]): StocktakeLine[] {
  const counted = new Map(oldLines.filter(isCounted).map((line) => [line.product_variant_id, line]));
  const lines = newLines.map((line) => counted.get(line.product_variant_id) ?? line);
  for (const line of newLines) counted.delete(line.product_variant_id);
  return [...lines, ...counted.values()];
}

/**
 * Reads names, codes and units that were changed in the archive since these lines were made, for a box may hold fewer
 * now. Gives the change of the document.
 */
export async function readArchive(
  { location_id }: Stocktake,
  lines: readonly StocktakeLine[],
): Promise<(current: Stocktake) => Stocktake> {
  const request = (id_list: string[]) =>
    getProductVariantsList({
      limit: id_list.length,
      offset: 0,
      location_id,
      id_list,
      scence: 'CHECK_ORDER',
      use_virtual_item_is: true,
      query_deleted_is: true,
    });
  const response = await rowsOfAll(lines, request);
  const variants = new Map(rowsIn(response).map((row) => [row.id, row]));
  const updateLine = (line: StocktakeLine): StocktakeLine => {
    const variant = variants.get(line.product_variant_id);
    return variant?.product_variant_psi ? updateFromArchive(line, variant) : line;
  };
  return (current) =>
    variants.size ? { ...current, check_order_detail_list: current.check_order_detail_list.map(updateLine) } : current;
}
function updateFromArchive(before: StocktakeLine, variant: ChainVariant): StocktakeLine {
  const psi = variant.product_variant_psi;
  const line = {
    ...before,
    product_title: variant.product_title ?? before.product_title,
    product_variant_title: psi.spec ?? '',
    product_variant_sku: variant.sku ?? '',
    product_variant_barcode: variant.barcode ?? '',
  };
  // Without its unit, if the archive no longer has that.
  const [updated = line] = filterProductModifiedUnit([{ ...line, product_variant_psi: psi }]);
  if (updated.use_unit === line.use_unit && updated.use_unit_rate === line.use_unit_rate) return line;
  const { product_variant_psi: _units, ...rest } = updated;
  if (rest.use_unit || isCounted(line)) return valueCount(rest);
  const use_unit = psi.inventory_unit ?? psi.base_unit;
  const use_unit_rate = getUseUnitRateWithAssistIs({ product_variant_psi: psi }, use_unit, false);
  return valueCount({ ...rest, use_unit, use_unit_rate });
}
