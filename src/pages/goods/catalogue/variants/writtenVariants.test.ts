import { toOptionsForm, renameOption } from '../options';
import type { CatalogProductVariant } from '../product';
import { newVariant, withValues } from '../variants';
import { optionMerger } from './optionForm';
import { type WrittenVariants, writtenVariantsMerger } from './writtenVariants';

const editing = (variants: readonly (readonly [id: string, value: string, price: string])[]): WrittenVariants => ({
  options: [{ name: '杯', product_option_value_list: variants.map(([, value]) => value), position: '1' }],
  variants: variants.map(([id, value, price]): CatalogProductVariant => ({
    ...withValues(newVariant(), [value]),
    price,
    ...(id && { id }),
  })),
  shownIndex: 0,
});
const summarize = ({ variants }: WrittenVariants) => variants.map(({ title, price }) => `${title} ${price}`).join();

test.each(['saved', ''])('an old draft gives each variant its own price, and no other (%s)', (id) => {
  const ids = id ? ['1', '2', '3'] : ['', '', ''];
  const [a = '', b = '', c = ''] = ids;
  const opened = editing([[a, '大', '9'], [b, '中', '8']]); // prettier-ignore
  const values = editing([[a, '大', '10'], [b, '中', '8']]); // prettier-ignore
  const stored = editing([[c, '小', '6'], [b, '中', '7'], [a, '大', '9']]); // prettier-ignore
  const next = writtenVariantsMerger.merge(stored, { opened, values });
  expect(summarize(next).split(',').toSorted()).toEqual(['中 7', '大 10', '小 6']);
});

test('options of an old draft leave the prices that a colleague has written since', () => {
  const form = (price: string) => ({
    optionsForm: toOptionsForm(editing([['1', '大', price]])),
    isEdit: true,
    hadOptions: true,
  });
  const opened = form('9');
  const values = { ...opened, optionsForm: renameOption(opened.optionsForm, 0, '杯型') };
  const filled = { ...values, variants: editing([['1', '大', '9']]) };
  for (const mine of [values, filled]) {
    const { optionsForm, variants } = optionMerger.merge(form('12'), { opened, values: mine });
    expect([optionsForm.options[0]?.name, optionsForm.combinations[0]?.variant?.price]).toEqual(['杯型', '12']);
    expect(variants?.variants[0]?.price).toBe(mine === filled ? '12' : undefined);
  }
});
