import { confirm } from '@/components/dialogs';
import type { CartLine, Stock } from '@/core/types/sale';
import { type Cart, type CartHost, putInCart } from './cart';
import { mockKit, mockLine, mockPortion } from './mockLines';
import { offerWithinStock } from './offerWithinStock';
import { cardChecks, type CartCheck, inStock, quantityInCart, sheetChecks, withinStock } from './stockLimits';

jest.mock('@/components/dialogs', () => ({ confirm: jest.fn(async () => true) }));

const sixLeft: Stock = { tracked: true, inventory_available: 6, inventory_policy: 'DENY' };
const onlyAWarning = { inventory_policy: '', pos_sale_only_tip_is: true };
const twoLattes = mockLine('1', '2');
/** Each has a latte, with two of "z" in it. */
const threeMenus = mockKit('9', '3', {
  id: 'k',
  product_variant_id: 'k',
  order_detail_kit_list: [
    {
      kit_detail_product_variant_id: 'a',
      kit_detail_product_title: '',
      kit_detail_qty: '1',
      order_kit_detail_property_list: [mockPortion(0, '2', { ref_product_variant_id: 'z' })],
    },
  ],
});
const quantitiesOf = (lines: readonly CartLine[]) => lines.map(({ item_qty }) => item_qty).join();

interface Change {
  lines: readonly CartLine[];
  previousLine: CartLine;
  item_qty: string;
  checks: readonly CartCheck[];
  agrees?: boolean;
  stock?: Stock;
}
/** Changes the quantity of a line; gives the cart's quantities, and what the user was asked or told. */
async function changeQuantity({ lines, previousLine, item_qty, checks, agrees = true, stock = {} }: Change) {
  let currentLines = lines;
  const objections: string[] = [];
  const cart: Cart = { get: () => currentLines, update: (rule) => void (currentLines = rule(currentLines)) };
  const host: CartHost = {
    onRefused: (objection) => void objections.push(objection),
    confirm: async (objection) => (objections.push(objection), agrees),
    appLog: () => undefined,
  };
  await putInCart({ cart, line: { ...previousLine, item_qty }, previousLine, checks, host, stockOf: () => stock });
  return [quantitiesOf(currentLines), ...objections];
}

test('a cart counts what kits and properties use', () => {
  expect(quantityInCart([twoLattes, threeMenus], 'a')).toBe('5');
  expect(quantityInCart([threeMenus], 'z')).toBe('6');
});
test('a line that uses a variant twice needs it twice', () => {
  const line = mockLine('1', '2', {
    ...sixLeft,
    inventory_available: 3,
    property_list: [mockPortion(0, '1', { ref_product_variant_id: 'a' })],
  });
  expect(inStock({ line, previousQty: 0, otherLines: [], stockOf: () => undefined })).toBe('soldOut');
});
test('a kit is its items: a stock of its own means nothing', () => {
  const stockOf = (variant: string) => (variant === 'k' ? { ...sixLeft, inventory_available: 0 } : {});
  expect(inStock({ line: threeMenus, previousQty: 0, otherLines: [], stockOf })).toBeUndefined();
});
test.each([
  { name: 'enough for both', item_qty: '3', stock: sixLeft, expected: ['3,3'] },
  { name: 'one too many', item_qty: '4', stock: sixLeft, expected: ['2,3', 'soldOut'] },
  {
    name: 'one too many, and the user agrees',
    item_qty: '4',
    stock: { ...sixLeft, ...onlyAWarning },
    expected: ['4,3', 'soldOutButAllowed'],
  },
  {
    name: 'one too many, and the user turns back',
    item_qty: '4',
    stock: { ...sixLeft, ...onlyAWarning },
    agrees: false,
    expected: ['2,3', 'soldOutButAllowed'],
  },
  {
    name: 'less, though still too much',
    item_qty: '1',
    stock: { ...sixLeft, inventory_available: 0 },
    expected: ['1,3'],
  },
  { name: 'none left of it', item_qty: '0', stock: sixLeft, expected: ['3'] },
])('two lattes and three menus, and now of the lattes: $name', async ({ item_qty, stock, agrees, expected }) => {
  const change = { lines: [twoLattes, threeMenus], previousLine: twoLattes, checks: cardChecks };
  expect(await changeQuantity({ ...change, item_qty, stock, agrees })).toEqual(expected);
});
test('outside its hours: asked before more, never before less', async () => {
  const closed = { ...twoLattes, can_sale_is: false };
  const change = { lines: [closed], previousLine: closed, checks: cardChecks, agrees: false };
  expect(await changeQuantity({ ...change, item_qty: '1' })).toEqual(['1']);
  expect(await changeQuantity({ ...change, item_qty: '3' })).toEqual(['2', 'outsideHours']);
  expect(await changeQuantity({ ...change, checks: sheetChecks, item_qty: '0' })).toEqual(['']);
});
test('two lines of one variant stay apart', async () => {
  const [plain, sweet] = [mockLine('1', '1'), mockLine('1', '1', { memo: '加糖' })];
  const change = { lines: [plain, sweet], previousLine: sweet, checks: sheetChecks };
  expect(await changeQuantity({ ...change, item_qty: '2' })).toEqual(['1,2']);
});
// A menu needs one of "a"; what comes first in the cart is served first.
test.each([
  { name: 'enough', inventory_available: 6, expected: '2,3' },
  { name: 'another phone took two', inventory_available: 4, expected: '2,2' },
  { name: 'none', inventory_available: 0, expected: '0,0' },
  {
    name: 'more may be sold than there is',
    inventory_available: 0,
    inventory_policy: 'CONTINUE',
    expected: '2,3',
  },
])('what a cart can still have: $name', ({ expected, ...overrides }) => {
  const stockOf = () => ({ ...sixLeft, ...overrides });
  expect(quantitiesOf(withinStock([twoLattes, threeMenus], stockOf))).toBe(expected);
});
test.each([
  { name: 'weighed goods', overrides: { weight_enabled: true }, expected: '3.333' },
  { name: 'goods in steps of 2', overrides: { increase_sale_qty: 2 }, expected: '2' },
  { name: 'goods of which at least 4 are sold', overrides: { min_sale_qty: 4 }, expected: '0' },
])('3.3336 are left for a cart with 5: $name', ({ overrides, expected }) => {
  const stockOf = () => ({ ...sixLeft, inventory_available: 3.3336 });
  expect(quantitiesOf(withinStock([mockLine('1', '5', overrides)], stockOf))).toBe(expected);
});
test('what another phone has sold out leaves the cart, once the user has agreed', async () => {
  let lines: readonly CartLine[] = [twoLattes, mockLine('5', '1', { product_variant_id: 'b' })];
  const cart: Cart = { get: () => lines, update: (rule) => void (lines = rule(lines)) };
  const soldOut = { product_variant_id: 'a', title: '', price: '1', ...sixLeft, inventory_available: 0 };
  await offerWithinStock(cart, { variants: [soldOut], details: new Map() });
  expect(lines).toMatchObject([{ product_variant_id: 'b', item_qty: '1' }]);
});
test('the pearls run out before the payment: they are named, and only drinks with them leave the cart', async () => {
  const pearls = mockPortion('2', '1', {
    ref_product_variant_id: 'z',
    ref_product_tracked: true,
    ref_product_inventory_policy: 'DENY',
    ref_product_inventory_level_available: 9, // when the drink was put together
  });
  let lines: readonly CartLine[] = [twoLattes, mockLine('1', '1', { property_list: [pearls] })];
  const cart: Cart = { get: () => lines, update: (rule) => void (lines = rule(lines)) };
  const variants = [{ product_variant_id: 'a', title: '', price: '1', ...sixLeft }];
  const soldOut = { ...pearls, ref_product_inventory_level_available: 0 };
  const property_list = [{ id: '', name: '', property_value_list: [soldOut] }];
  await offerWithinStock(cart, { variants, details: new Map([['A', { property_list }]]) });
  expect(jest.mocked(confirm).mock.lastCall?.[0]).toEqual(['珍珠库存不足', '拿铁 珍珠：只剩 0，已选 1']);
  expect(lines).toEqual([twoLattes]);
});
