import { t } from '@/core/texts';
import type { CartLine, GoodsDetail, Portion, PropertyGroup } from '@/core/types/sale';
import { buildLine, type DrawerChoice, lineText, saleCount } from './cartLines';
import { mockLine, mockPortion } from './mockLines';
import { choosePortions, missingChoice } from './portions';

const sweetness: PropertyGroup = { id: 's', name: '甜度', must_select_enabled: true, property_value_list: [] };
const extras: PropertyGroup = {
  id: 'p',
  name: '加料',
  multi_select_enabled: true,
  multi_select_qty: 2,
  property_value_list: [],
};
const latte: GoodsDetail = {
  product_id: 'A',
  product_title: '拿铁',
  mode: 'NORMAL',
  variant_count: 2,
  min_sale_qty: 1,
  product_variant_list: [
    { product_variant_id: 'a1', title: '大杯/热', price: '18', option1: '大杯', option2: '热' },
    { product_variant_id: 'a2', title: '中杯/冰', price: '15', option1: '中杯', option2: '冰' },
  ],
  product_option_list: [
    { id: 'size', name: '杯型', position: 1, product_option_value_list: ['大杯', '中杯'] },
    { id: 'heat', name: '温度', position: 2, product_option_value_list: ['热', '冰'] },
  ],
  property_list: [sweetness, extras],
};
const hotAndLarge = { size: '大杯', heat: '热' };
const lessSugar = mockPortion(0, '1', { property_id: 's', name: '少糖' });
const pearls = mockPortion(1.5, '3', { property_value_num: 2 });
const buildLatte = (choice: Partial<DrawerChoice>) =>
  buildLine(latte, { options: hotAndLarge, portions: [lessSugar], quantity: '2', memo: '', ...choice });

test('a finished choice becomes a line', () => {
  const { line } = buildLatte({ portions: [lessSugar, pearls] });
  expect(line).toMatchObject({ id: 'a1', price: '18', item_qty: '2', property_price: '4.5' });
  expect(lineText(line as CartLine)).toBe('大杯/热/少糖/珍珠x3');
});
test.each<[string, Partial<DrawerChoice>, string]>([
  ['an option', { options: { size: '大杯' } }, t('no_selected_variant', { name: '温度' })],
  ['such a variant', { options: { size: '大杯', heat: '冰' } }, t('selected_variant_non_exist')],
  ['a property', { portions: [pearls] }, t('no_selected_property', { name: '甜度' })],
  ['the least quantity', { quantity: '0.5' }, t('max_num_limit', { intMin: 1 })],
])('a choice without %s says so', (_, choice, objection) => expect(buildLatte(choice)).toEqual({ objection }));

test.each([
  { step: 1, quantity: '3', by: 'press', expected: '3' },
  { step: 2, quantity: '3', by: 'press', expected: '4' },
  { step: 1, quantity: '10000', by: 'input', expected: '9999' },
  { step: 1, quantity: '6907992513501', by: 'input', expected: '9999' },
  { step: undefined, quantity: '0.25', by: 'input', expected: '0.25' },
] as const)('in steps of $step, $quantity (by $by) counts as $expected', ({ step, quantity, by, expected }) => {
  const line = mockLine('1', '2', { min_sale_qty: 1, increase_sale_qty: step });
  expect(saleCount(line, quantity, by)).toBe(expected);
});

test('portions: a single choice replaces, a group and a value have their most', () => {
  const value = (property_id: string, num: number) => ({
    property_id,
    property_value_num: num,
    name: `${property_id}${num}`,
    price: 2,
    limit_value: 3,
  });
  const firstChoice = choosePortions([pearls], sweetness, value('s', 1), 1) as Portion[];
  const secondChoice = choosePortions(firstChoice, sweetness, value('s', 2), 1) as Portion[];
  expect(secondChoice.map(({ name }) => name)).toEqual(['珍珠', 's2']);
  expect(choosePortions(secondChoice, sweetness, value('s', 2), 0)).toEqual([pearls]);
  expect(choosePortions([], extras, value('p', 1), 2)).toMatchObject([{ property_value_qty: '2' }]);
  expect(choosePortions([], extras, value('p', 1), 3)).toMatch('最多可选2份');
  expect(choosePortions([], extras, value('p', 1), 4)).toBe(
    t('please_select_kit_product_number_limit', { group_detail_limit: 3 }),
  );
});
test('portions: as many as a group requires are enough, and fewer are not', () => {
  const group = { ...extras, must_select_enabled: true, must_select_qty: 3 };
  const missing = t('portions_required', { name: '加料', count: '3' });
  expect(['3', '2'].map((count) => missingChoice([group], [mockPortion(1, count)]))).toEqual([undefined, missing]);
});
