import type { ProductVariantPsi } from '@/machines/pickers/chainProducts';
import { validateItemPrice } from './prices';

type Unit = [name: string, rate: string, price?: string];
const goods = (units: Unit[], purchase_unit: string, overrides: object = {}): ProductVariantPsi => ({
  base_unit: '个',
  purchase_unit,
  all_unit_list: units.map(([sub_unit, sub_unit_rate, sub_unit_purchase_price]) => ({
    sub_unit,
    sub_unit_rate,
    sub_unit_purchase_price,
  })),
  ...overrides,
});
const box: Unit = ['箱', '6'];
const weighed = { use_assist_unit_is: true, use_unit: '筐', assist_unit_rate: '2.5' };

test.each<[name: string, assist: boolean, row: object, psi: ProductVariantPsi, unit: string, base: string]>([
  [
    'the last price paid',
    false,
    { agreed_price: '0', last_purchasing_price: '12.5' },
    goods([box], '箱'),
    '75',
    '12.5',
  ],
  [
    "the unit's own price",
    false,
    { cost_price: '9' },
    goods(
      [
        ['箱', '7', '10'],
        ['个', '1', '2'],
      ],
      '箱',
    ),
    '10',
    '1.42857143',
  ],
  ["the base unit's own price", false, {}, goods([['个', '1', '9.99']], '个'), '9.99', '9.99'],
  ["the base unit's price by the rate", false, {}, goods([box, ['个', '1', '2.5']], '箱'), '15', '2.5'],
  ['the cost', false, { cost_price: '3' }, goods([['箱', '4']], '箱'), '12', '3'],
  ['a unit that is not in the list', false, { agreed_price: '7' }, goods([['个', '1']], '箱'), '0', '7'],
  ['an assist unit by the cost', true, { cost_price: '4' }, goods([['个', '1', '0']], '个', weighed), '10', '4'],
  ['an assist unit as agreed', true, { agreed_price: '6' }, goods([['个', '1', '0']], '个', weighed), '15', '6'],
  ['no assist unit without the setting', false, { agreed_price: '6' }, goods([box], '箱', weighed), '36', '6'],
  ['nothing known', false, {}, goods([box], '箱'), '0', '0'],
])('%s', (_name, assist, row, product_variant_psi, use_unit_price, base_unit_price) =>
  expect(validateItemPrice({ ...row, product_variant_psi }, assist)).toMatchObject({ use_unit_price, base_unit_price }),
);
