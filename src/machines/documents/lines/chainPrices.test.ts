import { priceIn } from './chainPrices';

const product_variant_psi = {
  all_unit_list: [
    { sub_unit: '千克', sub_unit_rate: '1' },
    { sub_unit: '箱', sub_unit_rate: '6' },
  ],
};
test.each([
  ['a unit with its own price', '箱', '6', '12', '3', { use: '12', base: '2' }],
  ["a unit without one, at the chain's", '块', '1.5', '12', '3', { use: '4.5', base: '3' }],
  ['pieces, where only boxes are priced', '块', '1.5', '12', '0', { use: '3', base: '2' }],
  ['what costs nothing', '块', '1.5', '0', '0', { use: '0', base: '0' }],
  ['what nobody has priced', '块', '1.5', '0', undefined, { use: '', base: '' }],
])('what the places of a chain pay each other: %s', (_, unit, rate, box, chain, expected) => {
  const sub_unit_chain_price_list = [{ sub_unit: '箱', sub_unit_chain_price: box }];
  expect(priceIn(unit, rate, { sub_unit_chain_price_list, product_variant_psi }, chain)).toEqual(expected);
});
