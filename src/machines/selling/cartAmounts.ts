import { type Amount, type Decimal, plus, times } from '@/core/numbers';
import type { CartLine, Portion } from '@/core/types/sale';

/** How a cart adds up. Counter and table charge properties, gifts and kits differently. */
export interface TotalRules {
  /** A line without the surcharge of a kit. */
  money(line: CartLine): Decimal;
  /** What the chosen items of a kit add. */
  surcharge(line: CartLine): Decimal;
}
export const sum = <T>(rows: readonly T[] | undefined, amount: (row: T) => Amount, places?: number): Decimal =>
  (rows ?? []).reduce((total, row) => plus(total, amount(row), places), '0');

/** Rounded to cents after each line, as the bill will be. */
export const cartTotal = (rules: TotalRules, lines: readonly CartLine[]): { total: Decimal; surcharge: Decimal } => {
  const surcharge = sum(lines, rules.surcharge, 2);
  return { surcharge, total: plus(sum(lines, rules.money, 2), surcharge, 2) };
};
/** What a row shows: by the total's own rules, so that the rows add up to it. */
export const lineMoney = (rules: TotalRules, line: CartLine): Decimal =>
  plus(rules.money(line), rules.surcharge(line), 2);

export const pieceCount = (lines: readonly CartLine[]): Decimal => sum(lines, ({ item_qty }) => item_qty);
export const portionsCost = (portions: readonly Portion[]): Decimal =>
  sum(portions, ({ price, property_value_qty }) => times(price, property_value_qty));
/**
 * What the properties cost: `fixed` once for the line, `each` for every piece. For example, 2 lattes at 10, each with pearls
 * for 1.5, in one bag for 1, come to (10 + 1.5) * 2 + 1 = 24 at the counter.
 */
const propertyCosts = ({ property_list: portions = [] }: CartLine) => ({
  fixed: portionsCost(portions.filter(({ price_rule_type }) => price_rule_type === 'FIXED')),
  each: portionsCost(portions.filter(({ price_rule_type }) => price_rule_type !== 'FIXED')),
});
/** What the properties of a kit's items cost, for one kit. */
export const itemProperties = ({ order_detail_kit_list: items }: Pick<CartLine, 'order_detail_kit_list'>): Decimal =>
  sum(items, ({ kit_detail_qty, order_kit_detail_property_list: values = [] }) =>
    times(portionsCost(values), kit_detail_qty),
  );

/**
 * `property_price` and `addtion_price` of a kit are what the properties and surcharges of its items cost, for one kit.
 * For example, 3 kits at 28, with properties for 2.5 and a surcharge of 6.75, come to (28 + 2.5) * 3 + 6.75 * 3 = 111.75.
 */
export const counterTotals: TotalRules = {
  money: (line) => {
    const { fixed, each } = propertyCosts(line);
    if (line.mode === 'KIT') return times(plus(line.price, line.property_price), line.item_qty);
    return plus(times(plus(line.price, each), line.item_qty), fixed);
  },
  surcharge: (line) => (line.order_detail_kit_list ? times(line.addtion_price, line.item_qty) : '0'),
};
/** An order at a table rounds each part of a line for itself. */
export const tableTotals: TotalRules = {
  money: (line) =>
    plus(
      sum(line.property_list, ({ price, property_value_qty, price_rule_type }) =>
        times(times(price, property_value_qty), price_rule_type === 'FIXED' ? 1 : line.item_qty, 2),
      ),
      plus(line.gift_is ? 0 : times(line.price, line.item_qty, 2), times(itemProperties(line), line.item_qty)),
    ),
  surcharge: (line) =>
    line.order_detail_kit_list && !line.gift_is && !line.have_changed_price
      ? times(line.addtion_price, line.item_qty)
      : '0',
};
