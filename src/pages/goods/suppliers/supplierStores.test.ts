import { changedStores } from './supplierStores';

const before = ['a', 'b', 'c'];
test.each([
  ['as before', before, before, [], before],
  ['one less, one more', ['a', 'b', 'd'], before, ['c'], ['a', 'b', 'd']],
  ['a colleague took b back and gave e', ['a', 'b', 'd'], ['a', 'c', 'e'], ['c'], ['a', 'e', 'd']],
  ['both did the same', ['a', 'b', 'd'], ['a', 'b', 'd'], [], ['a', 'b', 'd']],
])("a supplier's stores keep what a colleague has changed meanwhile: %s", (_, chosen, current, withdrawn, merged) =>
  expect(changedStores(before, chosen, current)).toMatchObject({ withdrawn, merged }),
);
