// Whether a quantity may be sold: how much the whole cart uses of a variant, and the time of the day.
import { type Amount, type Decimal, isPositive, isZero, num, times } from '@/core/numbers';
import type {
  CartLine,
  GoodsDetail,
  Portion,
  ProductKitGroupDetail,
  PropertyGroup,
  PropertyValue,
  Stock,
} from '@/core/types/sale';
import { sum } from './cartAmounts';

export interface CartChange {
  /** With its new quantity. */
  line: CartLine;
  /** Its quantity so far. */
  previousQty: Amount;
  otherLines: readonly CartLine[];
  /** Undefined: not known, so not limited. */
  stockOf(variant: string): Stock | undefined;
}
export type CartObjection = 'soldOut' | 'soldOutButAllowed' | 'outsideHours';
export type CartCheck = (change: CartChange) => CartObjection | undefined;

/** Never sold beyond the stock. */
export const isLimited = (stock: Stock): boolean => stock.tracked === true && stock.inventory_policy === 'DENY';
/** Marked as sold out, or none left. */
export const isSoldOut = (stock: Stock & Pick<ProductKitGroupDetail, 'sell_out_enable'>): boolean =>
  stock.sell_out_enable === true || (isLimited(stock) && !isPositive(stock.inventory_available));
/** The stock of what an add-on uses up, such as pearls. */
export const addOnStock = (value: PropertyValue): Stock => ({
  tracked: value.ref_product_tracked,
  inventory_available: value.ref_product_inventory_level_available,
  inventory_policy: value.ref_product_inventory_policy,
  pos_sale_only_tip_is: value.ref_pos_sale_only_tip_is,
});
const groupsWithoutStock = (groups: readonly PropertyGroup[]): readonly PropertyGroup[] =>
  groups.map((group) => ({
    ...group,
    property_value_list: group.property_value_list.map((value) => ({ ...value, ref_product_tracked: false })),
  }));
/** For another day: what is sold out today can be chosen all the same. */
export const withoutStock = (goods: GoodsDetail): GoodsDetail => ({
  ...goods,
  product_variant_list: goods.product_variant_list.map((variant) => ({ ...variant, tracked: false })),
  property_list: groupsWithoutStock(goods.property_list),
  kit_group_list: goods.kit_group_list?.map((group) => ({
    ...group,
    kit_group_detail_list: group.kit_group_detail_list?.map((item) => ({
      ...item,
      tracked: false,
      sell_out_enable: false,
      property_list: groupsWithoutStock(item.property_list ?? []),
    })),
  })),
});

interface StockUse {
  variant: string;
  count: Decimal;
  /** From the record that names the variant. */
  stock: Stock;
  isAddOn?: true;
}
const usesOfValues = (values: readonly Portion[] | undefined, count: Amount): StockUse[] =>
  (values ?? []).flatMap((value) =>
    value.ref_product_variant_id
      ? {
          variant: value.ref_product_variant_id,
          count: times(value.property_value_qty, count),
          isAddOn: true,
          stock: addOnStock(value),
        }
      : [],
  );
/** All that a line takes from the stock: itself, what its properties use up, and the same of its kit's items. */
const usesOf = (line: CartLine): StockUse[] => [
  { variant: line.product_variant_id, count: line.item_qty, stock: line },
  ...usesOfValues(line.property_list, line.item_qty),
  ...(line.order_detail_kit_list ?? []).flatMap((item) => {
    const count = times(item.kit_detail_qty, line.item_qty);
    return [
      { variant: item.kit_detail_product_variant_id, count, stock: item },
      ...usesOfValues(item.order_kit_detail_property_list, count),
    ];
  }),
];
/** The products whose stock must be known to check these lines. */
export const productsOf = (lines: readonly CartLine[]): string[] => [
  ...new Set(
    lines.flatMap(({ product_id, order_detail_kit_list: kit = [] }) => [
      product_id,
      ...kit.flatMap(({ kit_detail_product_id: id }) => id ?? []),
    ]),
  ),
];
/** How much of a variant these lines use. */
export const quantityInCart = (lines: readonly CartLine[], variant: string): Decimal =>
  sum(
    lines.flatMap(usesOf).filter((use) => use.variant === variant),
    ({ count }) => count,
  );

/**
 * What a line takes from the stock. A kit only takes its items. The current stock counts, where it is known.
 * `knowsAddOns`: that of add-ons, too.
 */
const stockUsesOf = (line: CartLine, stockOf: CartChange['stockOf'], knowsAddOns = false): StockUse[] =>
  usesOf(line)
    .slice(line.mode === 'KIT' ? 1 : 0)
    .map((use) => ({ ...use, stock: ((knowsAddOns || !use.isAddOn) && stockOf(use.variant)) || use.stock }));
/**
 * The lines with the counts that the stock allows. It is given to the first lines first. For example, 9 pieces of tea are
 * left, and the cart has 2 teas, and 4 menus with 2 teas each:
 * - the 2 teas stay, which leaves 7 pieces
 * - 7 pieces / 2 for each menu = 3.5 menus at most, so 3 menus stay, or 2 if they are sold in steps of 2
 * What is below the least quantity of the goods becomes 0.
 */
export const withinStock = (lines: readonly CartLine[], stockOf: CartChange['stockOf']): readonly CartLine[] =>
  lines.reduce<readonly CartLine[]>((sellable, line) => {
    const { item_qty, min_sale_qty, increase_sale_qty, weight_enabled } = line;
    const limits = stockUsesOf(line, stockOf, true)
      .filter(({ stock }) => isLimited(stock))
      .map(({ variant, stock }) => {
        const usedByEach = num(quantityInCart([line], variant)).div(num(item_qty));
        const remaining = num(stock.inventory_available).minus(num(quantityInCart(sellable, variant)));
        return remaining.div(usedByEach);
      });
    if (limits.every((limit) => limit.gte(num(item_qty)))) return [...sellable, line];
    const maxQuantity = limits.reduce((least, one) => (one.lt(least) ? one : least));
    const step = num(isZero(increase_sale_qty) ? 1 : increase_sale_qty);
    const quantity = weight_enabled ? maxQuantity.dp(3, 1) : maxQuantity.div(step).dp(0, 1).times(step);
    const isEnough = quantity.gt(0) && quantity.gte(num(min_sale_qty));
    return [...sellable, { ...line, item_qty: isEnough ? quantity.toString() : '0' }];
  }, []);

const isMore = ({ line, previousQty }: CartChange) => num(line.item_qty).gt(num(previousQty));
/** A smaller quantity is always allowed, however little is left. */
export const inStock: CartCheck = (change) => {
  const { line, otherLines, stockOf } = change;
  if (!isMore(change)) return undefined;
  const shortages = stockUsesOf(line, stockOf).filter(
    ({ variant, stock }) =>
      stock.tracked && num(quantityInCart([line, ...otherLines], variant)).gt(num(stock.inventory_available)),
  );
  if (shortages.some(({ stock }) => stock.inventory_policy === 'DENY')) return 'soldOut';
  return shortages.some(({ stock }) => stock.pos_sale_only_tip_is) ? 'soldOutButAllowed' : undefined;
};
const forSaleNow: CartCheck = ({ line }) =>
  line.can_sale_is === false && !isZero(line.item_qty) ? 'outsideHours' : undefined;
const moreForSaleNow: CartCheck = (change) => (isMore(change) ? forSaleNow(change) : undefined);

/** The objections of each way into the cart, in the order in which they are raised. */
export const cardChecks: readonly CartCheck[] = [moreForSaleNow, inStock];
export const sheetChecks: readonly CartCheck[] = [inStock, forSaleNow];
