// For tests: lines of a cart, and what is chosen for them.
import type { Amount } from '@/core/numbers';
import type { CartLine, Portion } from '@/core/types/sale';

export const mockPortion = (price: Amount, property_value_qty = '1', overrides: Partial<Portion> = {}): Portion => ({
  property_id: 'p',
  property_value_num: 1,
  name: '珍珠',
  price,
  property_value_qty,
  ...overrides,
});
export const mockLine = (price: string, item_qty: string, overrides: Partial<CartLine> = {}): CartLine => ({
  id: 'a',
  product_id: 'A',
  product_variant_id: 'a',
  product_title: '拿铁',
  mode: 'NORMAL',
  price,
  item_qty,
  ...overrides,
});
export const mockKit = (price: string, item_qty: string, overrides: Partial<CartLine> = {}): CartLine =>
  mockLine(price, item_qty, { mode: 'KIT', order_detail_kit_list: [], ...overrides });
