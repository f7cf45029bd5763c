// The goods of a cart as the store sells them now: prices may have changed since they were chosen, and so may the stock.
import { isAlike } from '@/core/equal';
import { isPositive, times } from '@/core/numbers';
import { Modal, Toast } from '@/core/overlay';
import { type ApiResult, dataIn, fail, mapRows } from '@/core/server/http';
import { store } from '@/core/store';
import { joinNames, t } from '@/core/texts';
import type { CartLine, GoodsDetail, KitItem, Portion, PropertyGroup, Stock, Variant } from '@/core/types/sale';
import { delay, mapConcurrently } from '@/core/wait';
import { getProductDetailOrderForCustomer, getProductListOrderForCustomer } from './api';
import type { Cart } from './cart';
import { itemProperties, portionsCost, sum } from './cartAmounts';
import { isSame } from './portions';
import { addOnStock, productsOf } from './stockLimits';

/** In milliseconds: the sale goes on without the check then, so with bad reception nobody waits longer for it. */
const MAX_WAIT = 5000;
const locationId = (): string => store.getState().user.location_id ?? '';
/** The variants of all products that these lines are made of. */
export async function readVariants(lines: readonly CartLine[]): Promise<ApiResult<Variant[]>> {
  const call = getProductListOrderForCustomer({
    location_id: locationId(),
    offset: 0,
    limit: 9999,
    product_id_list: productsOf(lines).join(),
    only_kit_sale_is: false,
  });
  const response = await Promise.race([call, delay(MAX_WAIT, fail())]);
  return mapRows(response, (goods) => goods.flatMap(({ product_variant_list }) => product_variant_list));
}
export interface CurrentGoods {
  variants: readonly Variant[];
  /** By product: its properties, and the items of a kit. Only products with which something was chosen are there. */
  details: ReadonlyMap<string, Partial<GoodsDetail>>;
}
export async function readGoods(lines: readonly CartLine[]): Promise<ApiResult<CurrentGoods>> {
  const details = new Map<string, Partial<GoodsDetail>>();
  const withDetails = lines.filter((line) => line.mode === 'KIT' || line.property_list?.length);
  const ids = withDetails.map(({ product_id }) => product_id);
  const reading = mapConcurrently([...new Set(ids)], async (product_id) => {
    const detail = dataIn(await getProductDetailOrderForCustomer({ product_id, location_id: locationId() }));
    if (detail) details.set(product_id, detail);
  });
  const [response] = await Promise.all([readVariants(lines), Promise.race([reading, delay(MAX_WAIT)])]);
  return mapRows(response, (variants) => ({ variants, details }));
}

const propertiesOf = ({ property_list = [], kit_group_list: groups = [] }: Partial<GoodsDetail>) => [
  ...property_list,
  ...groups.flatMap(({ kit_group_detail_list: items = [] }) => items.flatMap((item) => item.property_list ?? [])),
];
/** How much of a variant is left, also of one that is only used up by add-ons. */
export function stockIn({ variants, details }: CurrentGoods, id: string): Stock | undefined {
  const variant = variants.find((one) => one.product_variant_id === id);
  if (variant) return variant;
  const values = [...details.values()].flatMap(propertiesOf).flatMap((group) => group.property_value_list);
  const value = values.find((one) => one.ref_product_variant_id === id);
  return value && addOnStock(value);
}

/** Without the values that are gone. Common remarks aren't the product's own: they stay. */
function atPricesOf(groups?: readonly PropertyGroup[], portions: readonly Portion[] = []): Portion[] {
  const values = groups?.flatMap(({ property_value_list }) => property_value_list);
  return portions.flatMap((portion) => {
    const value = values?.find((one) => isSame(one, portion));
    return values && !value && !portion.common_is ? [] : { ...portion, price: (value ?? portion).price };
  });
}
/** All that was chosen with a line, also with the items of a kit. */
export const portionsOf = ({ property_list = [], order_detail_kit_list: items = [] }: CartLine): readonly Portion[] => [
  ...property_list,
  ...items.flatMap(({ order_kit_detail_property_list: values = [] }) => values),
];
/** What was chosen with a line, at the current prices. */
function choicesAt({ property_list, kit_group_list: groups = [] }: Partial<GoodsDetail>, line: CartLine) {
  const portions = atPricesOf(property_list, line.property_list);
  if (line.mode !== 'KIT') return { property_list: portions, property_price: portionsCost(portions) };
  const offered = groups.flatMap(({ kit_group_detail_list = [] }) => kit_group_detail_list);
  const items = line.order_detail_kit_list?.map((item): KitItem => {
    const { kit_group_num: group, kit_detail_product_variant_id: id, order_kit_detail_property_list: chosen } = item;
    const entry = offered.find((one) => one.group_num === group && one.detail_product_variant_id === id);
    if (!entry) return item;
    const order_kit_detail_property_list = atPricesOf(entry.property_list, chosen);
    return { ...item, addtion_price: entry.addition_price, order_kit_detail_property_list };
  });
  return {
    order_detail_kit_list: items,
    property_price: itemProperties({ order_detail_kit_list: items }),
    addtion_price: sum(items, ({ addtion_price: price, kit_detail_qty: count }) =>
      isPositive(price) ? times(price, count) : '0',
    ),
  };
}
/** Gives the lines of a cart their current prices, and tells the user if any has changed, or which choices are gone. */
export function updatePrices(cart: Cart, goods: CurrentGoods): void {
  const withCurrentPrice = (line: CartLine): CartLine => {
    const { price } = goods.variants.find((one) => one.product_variant_id === line.product_variant_id) ?? line;
    const detail = goods.details.get(line.product_id);
    const current = { ...line, price, ...(detail && choicesAt(detail, line)) };
    return isAlike(current, line) ? line : current;
  };
  if (cart.get().every((line) => withCurrentPrice(line) === line)) return;
  const goneNames = cart.get().flatMap((line) => {
    const remaining = portionsOf(withCurrentPrice(line));
    const gone = portionsOf(line).filter((portion) => !remaining.some((one) => isSame(one, portion)));
    return gone.map(({ name }) => `${line.product_title} ${name}`);
  });
  cart.update((lines) => lines.map(withCurrentPrice));
  if (goneNames.length)
    Modal.alert(t('tip'), t('choices_gone', { names: joinNames(goneNames) }), [{ text: t('i_see') }]);
  else Toast.warning(t('prices_moved'));
}
