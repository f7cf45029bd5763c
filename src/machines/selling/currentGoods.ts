// The goods of a cart as the store sells them now: prices may have changed since they were chosen, and so may the stock.
import { num } from '@/core/numbers';
import { Toast } from '@/core/overlay';
import { type ApiResult, fail, mapRows } from '@/core/server/http';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import type { CartLine, Variant } from '@/core/types/sale';
import { delay } from '@/core/wait';
import { getProductListOrderForCustomer } from './api';
import type { Cart } from './cart';
import { productsOf } from './stockLimits';

/** In milliseconds: the sale goes on without the check then, so with bad reception nobody waits longer for it. */
const MAX_WAIT = 5000;
/** The variants of all products that these lines are made of. */
export async function readVariants(lines: readonly CartLine[]): Promise<ApiResult<Variant[]>> {
  const call = getProductListOrderForCustomer({
    location_id: store.getState().user.location_id ?? '',
    offset: 0,
    limit: 9999,
    product_id_list: productsOf(lines).join(),
    only_kit_sale_is: false,
  });
  const response = await Promise.race([call, delay(MAX_WAIT, fail())]);
  return mapRows(response, (goods) => goods.flatMap(({ product_variant_list }) => product_variant_list));
}
/**
 * Gives the lines of a cart their current prices, and tells the user if any has changed. A price that was set by hand
 * stays, and so does that of variants in `orderedLines`, which the guests have ordered already.
 */
export function updatePrices(cart: Cart, variants: readonly Variant[], orderedLines: readonly CartLine[] = []): void {
  const withCurrentPrice = (line: CartLine): CartLine => {
    const { product_variant_id: id, origin_price, have_changed_price } = line;
    const isAgreed =
      origin_price !== undefined || have_changed_price || orderedLines.some((one) => one.product_variant_id === id);
    const price = variants.find((one) => one.product_variant_id === id)?.price;
    return isAgreed || price === undefined || num(price).eq(num(line.price)) ? line : { ...line, price };
  };
  if (cart.get().every((line) => withCurrentPrice(line) === line)) return;
  cart.update((lines) => lines.map(withCurrentPrice));
  Toast.warning(t('prices_moved'));
}
