// Cart lines out of what was chosen: a simple product, one with variants and properties, a kit.
import { type Amount, type Decimal, dividedBy, isPositive, isZero, minus, num, plainAmount } from '@/core/numbers';
import { getRoundedSaleQtyNew } from '@/core/quantities';
import { t } from '@/core/texts';
import type { CartLine, Goods, GoodsDetail, KitItem, Portion, Variant } from '@/core/types/sale';
import { lineMoney, pieceCount, portionsCost, type TotalRules } from './cartAmounts';
import { missingPortions } from './portions';
import { isSoldOut } from './stockLimits';

/** Whether the quantity is changed on the product's card. All other products are put together in a drawer. */
export const isSimple = ({ mode, apply_property_enable, variant_count }: Goods): boolean =>
  mode !== 'KIT' && !apply_property_enable && variant_count <= 1;

/** How many of a product the cart has, as its card says. */
export const countOf = ({ product_id }: Goods, lines: readonly CartLine[]): Decimal =>
  pieceCount(lines.filter((line) => line.product_id === product_id));
/** Whether a line is still as the card offers it: not given away or held back, without another price or a remark. */
const isAsOffered = ({ gift_is, call_status, memo, price, origin_price = price }: CartLine) =>
  !gift_is && !call_status && !memo && num(price).eq(num(origin_price));
/**
 * The line that the card of a simple product changes. One that was changed for itself gets no more: another beer isn't
 * free because the first one was. Undefined: a new one.
 */
export const lineOfCard = (lines: readonly CartLine[], isMore: boolean): CartLine | undefined =>
  lines.find(isAsOffered) ?? (isMore ? undefined : lines.at(-1));

export const goodsFields = (goods: Goods, variant: Variant) => ({
  id: variant.product_variant_id,
  product_id: goods.product_id,
  product_variant_id: variant.product_variant_id,
  product_title: goods.product_title,
  product_variant_title: variant.title,
  inventory_item_id: variant.inventory_item_id,
  location_price_min: variant.location_price_min,
  location_price_max: variant.location_price_max,
  image_src: goods.master_image,
  price: variant.price,
  min_sale_qty: goods.min_sale_qty,
  increase_sale_qty: goods.increase_sale_qty,
  base_unit: goods.base_unit,
  weight_enabled: goods.weight_enabled,
  modify_price_is: goods.modify_price_is,
  modify_title_is: goods.modify_title_is,
  can_sale_is: goods.can_sale_is,
  tracked: variant.tracked,
  pos_sale_only_tip_is: variant.pos_sale_only_tip_is,
  inventory_policy: variant.inventory_policy,
  inventory_available: variant.inventory_available,
});
export const simpleLine = (goods: Goods, variant: Variant, item_qty: Decimal = '1'): CartLine => ({
  ...goodsFields(goods, variant),
  product_variant_option1: variant.option1,
  mode: 'NORMAL',
  item_qty,
});

/** For counts that are too large: one step less, but at most 9999. */
export const stepBelow = (count: Amount, step: Amount): Decimal => {
  const reduced = minus(count, step);
  return num(reduced).gt(9999) ? '9999' : reduced;
};
/** How a quantity was changed: by a button, or typed. */
export type CountChange = 'press' | 'input';
/** A press follows the least quantity and the step of a product, a typed quantity stays as it is. */
export function saleCount(
  { item_qty, min_sale_qty, increase_sale_qty }: Pick<CartLine, 'item_qty' | 'min_sale_qty' | 'increase_sale_qty'>,
  value: Decimal,
  by: CountChange,
): Decimal {
  const round_type = num(value).gt(num(item_qty)) ? 'ceil' : 'floor';
  const count =
    by === 'input'
      ? num(value).toString()
      : getRoundedSaleQtyNew({ min_sale_qty, increase_sale_qty, value, round_type });
  return num(count).gt(9999.999) ? stepBelow(count, increase_sale_qty) : count;
}

/** Why this count can't be sold: it is below the least quantity of the goods. */
export const belowLeast = ({ min_sale_qty: least }: Pick<Goods, 'min_sale_qty'>, count: Amount): string | undefined =>
  isPositive(least) && num(count).lt(num(least)) ? t('max_num_limit', { intMin: plainAmount(least) }) : undefined;

/** What is being put together in a drawer. */
export interface DrawerChoice {
  /** Option group → value. */
  options: Readonly<Record<string, string>>;
  portions: readonly Portion[];
  quantity: Decimal;
  memo: string;
}
/** The variants that have these options. Groups without a choice allow any. */
const variantsWith = (
  { product_option_list, product_variant_list }: GoodsDetail,
  options: DrawerChoice['options'],
): readonly Variant[] =>
  product_variant_list.filter((variant) =>
    product_option_list.every(({ id, position }) => !options[id] || variant[`option${position}`] === options[id]),
  );
/** Undefined until every option group has a value, and where nobody sells that combination. */
export const chosenVariant = (goods: GoodsDetail, { options }: DrawerChoice): Variant | undefined =>
  goods.product_option_list.some(({ id }) => !options[id]) ? undefined : variantsWith(goods, options)[0];
/** Why these options can't be had together, as the user reads it. */
export function optionsObjection(goods: GoodsDetail, options: DrawerChoice['options']): string | undefined {
  const variants = variantsWith(goods, options);
  if (!variants.length) return t('not_offered');
  return variants.every(isSoldOut) ? t('sold_out') : undefined;
}
/** The variant whose price a product shows until one is chosen. */
export const cheapestVariant = ({ product_variant_list }: Goods): Variant | undefined =>
  product_variant_list.reduce<Variant | undefined>(
    (least, variant) => (least && num(least.price).lte(num(variant.price)) ? least : variant),
    undefined,
  );
const lineOf = (goods: GoodsDetail, variant: Variant, choice: DrawerChoice, factor: Amount): CartLine => ({
  ...goodsFields(goods, variant),
  isVariants: goods.variant_count > 1 || goods.property_list.length > 0,
  mode: 'NORMAL',
  item_qty: goods.weight_enabled ? dividedBy(choice.quantity, factor, 20) : num(choice.quantity).toString(),
  property_list: choice.portions,
  property_price: portionsCost(choice.portions),
  memo: choice.memo,
});
/** What an unfinished choice comes to so far. */
export function choiceMoney(rules: TotalRules, goods: GoodsDetail, choice: DrawerChoice, factor: Amount = 1): Decimal {
  const variant = chosenVariant(goods, choice) ?? cheapestVariant(goods);
  return variant ? lineMoney(rules, lineOf(goods, variant, choice, factor)) : '0';
}
/** What a choice becomes: a line, nothing for a quantity of 0, or the reason why it can't be sold so. */
interface BuiltLine {
  line?: CartLine;
  objection?: string;
}
/** `factor`: weighed goods are shown in another unit. */
export function buildLine(goods: GoodsDetail, choice: DrawerChoice, factor: Amount = 1): BuiltLine {
  const tooFew = belowLeast(goods, choice.quantity);
  if (tooFew) return { objection: tooFew };
  const missingOption = goods.product_option_list.find(({ id }) => !choice.options[id]);
  if (missingOption) return { objection: t('no_selected_variant', { name: missingOption.name }) };
  const variant = chosenVariant(goods, choice);
  if (!variant) return { objection: t('selected_variant_non_exist') };
  const missingProperty = missingPortions(goods.property_list, choice.portions);
  if (missingProperty) return { objection: t('no_selected_property', { name: missingProperty.name }) };
  return isZero(choice.quantity) ? {} : { line: lineOf(goods, variant, choice, factor) };
}

export const nameWithCount = ({ name, property_value_qty: qty }: Pick<Portion, 'name' | 'property_value_qty'>) =>
  num(qty).gt(1) ? `${name}x${num(qty).toString()}` : name;
type Parts = readonly (string | false | undefined)[];
const slashed = (parts: Parts) => parts.filter(Boolean).join('/');
/** "大杯/少糖/珍珠x2", and of a kit "薯条x1、可乐(大杯/加冰)x2": wherever goods are named with what was chosen. */
export const describeChoices = (
  ownParts: Parts,
  items: readonly { title?: string; parts: Parts; count: Amount }[] = [],
): string =>
  slashed(ownParts) +
  items
    .map(({ title = '', parts, count }) => {
      const details = slashed(parts);
      const number = isZero(count) ? '' : `x${num(count).toString()}`; // all of it came back
      return `${title}${details && `(${details})`}${number}`;
    })
    .join('、');
/** Which titles a page shows in addition to what was chosen. */
export interface TextRules {
  own(line: CartLine): Parts;
  item(item: KitItem): string | false | undefined;
}
export const reviewText: TextRules = {
  own: ({ product_title, product_variant_title: variant }) => [variant !== product_title && variant],
  item: (item) => item.kit_detail_product_variant_option1 && item.kit_detail_product_variant_title,
};
export const lineText = (line: CartLine, rules = reviewText): string =>
  describeChoices(
    [...rules.own(line), ...(line.property_list ?? []).map(nameWithCount)],
    line.order_detail_kit_list?.map((item) => ({
      title: item.kit_detail_product_title,
      parts: [rules.item(item), ...(item.order_kit_detail_property_list ?? []).map(nameWithCount)],
      count: item.kit_detail_qty,
    })),
  );
