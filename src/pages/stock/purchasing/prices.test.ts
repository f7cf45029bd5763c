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

test.each<{
  name: string;
  assist: boolean;
  row: object;
  product_variant_psi: ProductVariantPsi;
  use_unit_price: string;
  base_unit_price: string;
}>([
  {
    name: 'the price that was agreed, also if another one was paid last',
    assist: false,
    row: { agreed_price: '10', last_purchasing_price: '12.5' },
    product_variant_psi: goods([box], '箱'),
    use_unit_price: '60',
    base_unit_price: '10',
  },
  {
    name: 'the last price paid',
    assist: false,
    row: { agreed_price: '0', last_purchasing_price: '12.5' },
    product_variant_psi: goods([box], '箱'),
    use_unit_price: '75',
    base_unit_price: '12.5',
  },
  {
    name: "the unit's own price",
    assist: false,
    row: { cost_price: '9' },
    product_variant_psi: goods(
      [
        ['箱', '7', '10'],
        ['个', '1', '2'],
      ],
      '箱',
    ),
    use_unit_price: '10',
    base_unit_price: '1.42857143',
  },
  {
    name: "the base unit's own price",
    assist: false,
    row: {},
    product_variant_psi: goods([['个', '1', '9.99']], '个'),
    use_unit_price: '9.99',
    base_unit_price: '9.99',
  },
  {
    name: "the base unit's price by the rate",
    assist: false,
    row: {},
    product_variant_psi: goods([box, ['个', '1', '2.5']], '箱'),
    use_unit_price: '15',
    base_unit_price: '2.5',
  },
  {
    name: 'the cost',
    assist: false,
    row: { cost_price: '3' },
    product_variant_psi: goods([['箱', '4']], '箱'),
    use_unit_price: '12',
    base_unit_price: '3',
  },
  {
    name: 'a unit that is not in the list',
    assist: false,
    row: { agreed_price: '7' },
    product_variant_psi: goods([['个', '1']], '箱'),
    use_unit_price: '0',
    base_unit_price: '7',
  },
  {
    name: 'an assist unit by the cost',
    assist: true,
    row: { cost_price: '4' },
    product_variant_psi: goods([['个', '1', '0']], '个', weighed),
    use_unit_price: '10',
    base_unit_price: '4',
  },
  {
    name: 'an assist unit as agreed',
    assist: true,
    row: { agreed_price: '6' },
    product_variant_psi: goods([['个', '1', '0']], '个', weighed),
    use_unit_price: '15',
    base_unit_price: '6',
  },
  {
    name: 'no assist unit without the setting',
    assist: false,
    row: { agreed_price: '6' },
    product_variant_psi: goods([box], '箱', weighed),
    use_unit_price: '36',
    base_unit_price: '6',
  },
  {
    name: 'nothing known',
    assist: false,
    row: {},
    product_variant_psi: goods([box], '箱'),
    use_unit_price: '0',
    base_unit_price: '0',
  },
])('$name', ({ assist, row, product_variant_psi, use_unit_price, base_unit_price }) =>
  expect(validateItemPrice({ ...row, product_variant_psi }, assist)).toMatchObject({ use_unit_price, base_unit_price }),
);
