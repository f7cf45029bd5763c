import { Modal } from '@/core/overlay';
import { fakeServer } from '@/core/server/fakeServer';
import { dataIn } from '@/core/server/http';
import type { CartLine, Variant } from '@/core/types/sale';
import type { Cart } from './cart';
import { cartTotal, counterTotals, tableTotals } from './cartAmounts';
import { readGoods, readVariants, updatePrices } from './currentGoods';
import { mockKit, mockLine, mockPortion } from './mockLines';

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
test.each<[string, CartLine, string]>([
  ['a dish', soup, '6.8'],
  ['a kit, without what its items add', kit, '6.8'],
  ['a dish that is not sold any more', { ...soup, product_variant_id: 'b' }, '5'],
])('headquarters raise a price from 5 to 6.80: %s', (_, line, price) => {
  let lines: readonly CartLine[] = [line];
  const cart: Cart = { get: () => lines, update: (rule) => void (lines = rule(lines)) };
  const variants: Variant[] = [{ product_variant_id: 'a', title: '', price: '6.8' }];
  updatePrices(cart, { variants, details: new Map() });
  expect(lines).toEqual([{ ...line, price }]);
});

test('pearls cost 1.50 now, no longer 1, and a latte adds 4 to a kit, no longer 3', async () => {
  const pearls = [mockPortion('1', '2')];
  const latte = { kit_group_num: 1, kit_detail_product_variant_id: 'l', kit_detail_product_title: '拿铁' };
  const tea = mockLine('10', '3', { property_list: pearls });
  const menu = mockKit('10', '1', {
    product_id: 'K',
    order_detail_kit_list: [
      { ...latte, kit_detail_qty: '2', addtion_price: '3', order_kit_detail_property_list: pearls },
    ],
    property_price: '4',
    addtion_price: '6',
  });
  let lines: readonly CartLine[] = [tea, menu];
  const cart: Cart = { get: () => lines, update: (rule) => void (lines = rule(lines)) };
  const totals = () => [tableTotals, counterTotals].map((rules) => Number(cartTotal(rules, lines).total));
  expect(totals()).toEqual([56, 56]); // (10 + 2 * 1) * 3 + 10 + (3 + 2 * 1) * 2

  const property_list = [{ property_value_list: [mockPortion('1.5')] }];
  const item = { group_num: 1, detail_product_variant_id: 'l', addition_price: '4', property_list };
  fakeServer({
    'product_pos_locations/list_for_app_pos.json': { data: [] },
    'product_pos_locations/read_for_app_pos.json': ({ query: { product_id } }) => ({
      data: product_id === 'K' ? { kit_group_list: [{ kit_group_detail_list: [item] }] } : { property_list },
    }),
  });
  const goods = dataIn(await readGoods(lines));
  if (goods) updatePrices(cart, goods);
  expect(totals()).toEqual([63, 63]); // (10 + 2 * 1.5) * 3 + 10 + (4 + 2 * 1.5) * 2
});

test('pearls were deleted: the latte goes without them, and the user reads so; a common remark stays', async () => {
  const pearls = mockPortion('2', '1');
  const hot = mockPortion(0, '1', { property_id: 'common', common_is: true });
  let lines: readonly CartLine[] = [mockLine('10', '1', { property_list: [pearls, hot] })];
  const cart: Cart = { get: () => lines, update: (rule) => void (lines = rule(lines)) };
  const alert = jest.spyOn(Modal, 'alert').mockReturnValue(undefined);
  updatePrices(cart, { variants: [], details: new Map([['A', { property_list: [] }]]) });
  expect(lines).toMatchObject([{ property_list: [hot], property_price: '0' }]);
  expect(alert.mock.lastCall?.[1]).toContain('拿铁 珍珠');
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
