import type { CatalogProductVariant } from '../product';
import { newVariant, withValues } from '../variants';
import { type Editing, variantChanges } from './editing';

const editing = (variants: readonly (readonly [id: string, value: string, price: string])[]): Editing => ({
  options: [{ name: '杯', product_option_value_list: variants.map(([, value]) => value), position: '1' }],
  variants: variants.map(([id, value, price]): CatalogProductVariant => ({
    ...withValues(newVariant(), [value]),
    price,
    ...(id && { id }),
  })),
  shown: 0,
});
const told = ({ variants }: Editing) => variants.map(({ title, price }) => `${title} ${price}`).join();

test.each(['saved', ''])('an old draft gives each variant its own price, and no other (%s)', (id) => {
  const ids = id ? ['1', '2', '3'] : ['', '', ''];
  const [a = '', b = '', c = ''] = ids;
  const opened = editing([[a, '大', '9'], [b, '中', '8']]); // prettier-ignore
  const values = editing([[a, '大', '10'], [b, '中', '8']]); // prettier-ignore
  const now = editing([[c, '小', '6'], [b, '中', '7'], [a, '大', '9']]); // prettier-ignore
  const next = variantChanges.over(now, { opened, values });
  expect(told(next).split(',').toSorted()).toEqual(['中 7', '大 10', '小 6']);
});
