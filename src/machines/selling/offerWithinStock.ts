import { confirm } from '@/components/dialogs';
import { figureText } from '@/components/figures';
import { isZero, num } from '@/core/numbers';
import { joinNames, t } from '@/core/texts';
import type { CartLine } from '@/core/types/sale';
import type { Cart } from './cart';
import { lineText } from './cartLines';
import { type CurrentGoods, portionsOf, stockIn } from './currentGoods';
import { isLimited, quantityInCart, withinStock } from './stockLimits';

/** The add-ons of which these lines need more than there is. */
function missingAddOns(lines: readonly CartLine[], goods: CurrentGoods): readonly string[] {
  const missing = lines.flatMap(portionsOf).filter(({ ref_product_variant_id: id }) => {
    const stock = id && stockIn(goods, id);
    return stock && isLimited(stock) && num(quantityInCart(lines, id)).gt(num(stock.inventory_available));
  });
  return [...new Set(missing.map(({ name }) => name))];
}
/** If another phone has sold the last of some goods, the user reads of which, and can take what is left. */
export async function offerWithinStock(cart: Cart, goods: CurrentGoods): Promise<void> {
  const lines = cart.get();
  const sellable = withinStock(lines, (id) => stockIn(goods, id));
  const shortages = lines.flatMap((line, index) => {
    const quantity = sellable[index]?.item_qty;
    if (quantity === line.item_qty) return [];
    const title = [line.product_title, lineText(line)].filter(Boolean).join(' ');
    return [t('only_so_many_left', { title, left: figureText(quantity), wanted: figureText(line.item_qty) })];
  });
  if (!shortages.length) return;
  const addOns = missingAddOns(lines, goods);
  const title = addOns.length ? t('add_ons_sold_out', { names: joinNames(addOns) }) : t('sold_out_for_sale');
  if (!(await confirm([title, ...shortages], t('sell_what_is_left')))) return;
  cart.update((current) =>
    current.flatMap((line) => {
      const sellableLine = sellable[lines.indexOf(line)] ?? line;
      return isZero(sellableLine.item_qty) ? [] : [sellableLine];
    }),
  );
}
