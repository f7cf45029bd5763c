import type { KitItem } from '@/core/types/sale';
import { cartTotal, counterTotals, lineMoney, tableTotals } from './cartAmounts';
import { mockKit, mockLine, mockPortion } from './mockLines';

const FIXED = { price_rule_type: 'FIXED' };
const colaWithIce: KitItem = {
  kit_detail_product_variant_id: 'b',
  kit_detail_product_title: '可乐',
  kit_detail_qty: '2',
  order_kit_detail_property_list: [mockPortion(1.5)],
};
test.each([
  { name: 'nothing', lines: [], counter: '0', table: '0' },
  {
    name: 'properties',
    lines: [mockLine('12.5', '2', { property_list: [mockPortion(3, '1', FIXED), mockPortion(1.5, '2')] })],
    counter: '34',
    table: '34',
  },
  {
    name: 'a kit',
    lines: [mockKit('28', '3', { property_price: '2.5', addtion_price: '6.75' })],
    counter: '111.75',
    table: '104.25',
  },
  {
    name: 'a kit for which another price was typed',
    lines: [mockKit('20', '1', { addtion_price: '6.75', have_changed_price: true })],
    counter: '26.75',
    table: '20',
  },
  {
    name: 'a kit with a fixed property',
    lines: [mockKit('10', '2', { property_price: '2', property_list: [mockPortion(5, '1', FIXED)] })],
    counter: '24',
    table: '25',
  },
  {
    name: 'a kit whose items have properties',
    lines: [mockKit('10', '2', { property_price: '3', order_detail_kit_list: [colaWithIce] })],
    counter: '26',
    table: '26',
  },
  {
    name: 'small surcharges',
    lines: [mockKit('0', '1', { addtion_price: '0.005' }), mockKit('0', '1', { addtion_price: '0.005' })],
    counter: '0.02',
    table: '0.02',
  },
  {
    name: 'three lines',
    lines: [mockLine('0.333', '1'), mockLine('0.333', '1'), mockLine('0.333', '1')],
    counter: '0.99',
    table: '0.99',
  },
  { name: 'one line of three', lines: [mockLine('0.333', '3')], counter: '1', table: '1' },
  { name: 'halves', lines: [mockLine('1.005', '1')], counter: '1.01', table: '1.01' },
  {
    name: 'a gift',
    lines: [mockLine('10', '2', { gift_is: true, property_list: [mockPortion(1)] })],
    counter: '22',
    table: '2',
  },
  {
    name: 'weighed goods',
    lines: [mockLine('5', '0.335', { weight_enabled: true, property_list: [mockPortion(0.5)] })],
    counter: '1.84',
    table: '1.85',
  },
])('a cart adds up: $name', ({ lines, counter, table }) => {
  expect(cartTotal(counterTotals, lines).total).toBe(counter);
  expect(cartTotal(tableTotals, lines).total).toBe(table);
});
test('a row shows its part of the total, a kit with its surcharge', () => {
  const row = mockKit('28', '3', { property_price: '2.5', addtion_price: '6.75' });
  expect(lineMoney(counterTotals, row)).toBe('111.75');
});
