import { currentUser } from '@/core/rights/user';
import { success } from '@/core/server/http';
import type { ChainVariant } from '@/machines/pickers/chainProducts';
import { sample, sampleLine } from '../testing/sample';
import { addGoods } from './documentLines';
import { openDocuments } from './openDocuments';

test.each([
  ['12', '12'],
  ['0', undefined],
])('goods whose price comes late are counted as they were typed last: %s', async (last, counted) => {
  const document = openDocuments({}, { write: jest.fn(), drop: jest.fn(), flush: async () => undefined }).open({
    details: [],
  } as never);
  const answers: (() => void)[] = [];
  const variants = [{ id: 'A', base_unit_price: '2', product_variant_psi: { base_unit: '个' } }] as ChainVariant[];
  const find = () =>
    new Promise<ReturnType<typeof success<ChainVariant[]>>>((resolve) => {
      answers.push(() => resolve(success({ data: variants })));
    });
  const kind = { ...sample, lines: { ...sample.lines, loadGoods: find } };
  const requests = ['1', last].map((count) =>
    addGoods(kind, document as never, { ...sampleLine('A', count, ''), base_unit_price: '' }, currentUser()),
  );
  for (const answer of answers.toReversed()) answer();
  await Promise.all(requests);
  const { details } = document.get().values as unknown as { details: { use_unit_qty: string }[] };
  expect(details.map((line) => line.use_unit_qty)).toEqual(counted ? [counted] : []);
});
