import { priceIn } from './chainPrices';

const product_variant_psi = {
  all_unit_list: [
    { sub_unit: '千克', sub_unit_rate: '1' },
    { sub_unit: '箱', sub_unit_rate: '6' },
  ],
};
test.each([
  {
    name: 'a unit with its own price',
    unit: '箱',
    rate: '6',
    box: '12',
    chain: '3',
    expected: { use: '12', base: '2' },
  },
  {
    name: "a unit without one, at the chain's",
    unit: '块',
    rate: '1.5',
    box: '12',
    chain: '3',
    expected: { use: '4.5', base: '3' },
  },
  {
    name: 'pieces, where only boxes are priced',
    unit: '块',
    rate: '1.5',
    box: '12',
    chain: '0',
    expected: { use: '3', base: '2' },
  },
  { name: 'what costs nothing', unit: '块', rate: '1.5', box: '0', chain: '0', expected: { use: '0', base: '0' } },
  {
    name: 'what nobody has priced',
    unit: '块',
    rate: '1.5',
    box: '0',
    chain: undefined,
    expected: { use: '', base: '' },
  },
])('what the places of a chain pay each other: $name', ({ unit, rate, box, chain, expected }) => {
  const sub_unit_chain_price_list = [{ sub_unit: '箱', sub_unit_chain_price: box }];
  expect(priceIn(unit, rate, { sub_unit_chain_price_list, product_variant_psi }, chain)).toEqual(expected);
});
