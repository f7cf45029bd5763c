import { fakeServer } from '@/core/server/fakeServer';
import type { CartLine, Variant } from '@/core/types/sale';
import type { Cart } from './cart';
import { readVariants, updatePrices } from './currentGoods';

const soup: CartLine = {
  mode: 'NORMAL',
  id: 'a',
  product_id: 'A',
  product_variant_id: 'a',
  product_title: '汤',
  price: '5',
  item_qty: '1',
};
const kit: CartLine = { ...soup, mode: 'KIT', order_detail_kit_list: [], addtion_price: '3' };
test.each<[string, CartLine, readonly CartLine[], string]>([
  ['a dish', soup, [], '6.8'],
  ['a kit, without what its items add', kit, [], '6.8'],
  ['a dish that is not sold any more', { ...soup, product_variant_id: 'b' }, [], '5'],
  ['a price set by hand', { ...soup, origin_price: '7' }, [], '5'],
  ['a price set by hand for a whole kit', { ...kit, have_changed_price: true }, [], '5'],
  ['one more of a dish that the guests have ordered already', { ...soup, item_qty: '2' }, [soup], '5'],
])('headquarters raise a price from 5 to 6.80: %s', (_, line, orderedLines, price) => {
  let lines: readonly CartLine[] = [line];
  const cart: Cart = { get: () => lines, update: (rule) => void (lines = rule(lines)) };
  updatePrices(cart, [{ product_variant_id: 'a', title: '', price: '6.8' } satisfies Variant], orderedLines);
  expect(lines).toEqual([{ ...line, price }]);
});

test('with bad reception a sale goes on after 5 seconds, without the current prices', async () => {
  jest.useFakeTimers();
  fakeServer({ 'product_pos_locations/list_for_app_pos.json': () => new Promise(() => undefined) });
  const onEnd = jest.fn();
  void readVariants([soup]).then((response) => onEnd(response.isFail()));
  await jest.advanceTimersByTimeAsync(5000);
  expect(onEnd).toHaveBeenCalledWith(true);
  jest.useRealTimers();
});
