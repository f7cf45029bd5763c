import { changedStores } from './supplierStores';

const opened = ['a', 'b', 'c'];
test.each([
  ['as before', opened, opened, [], opened],
  ['one less, one more', ['a', 'b', 'd'], opened, ['c'], ['a', 'b', 'd']],
  ['a colleague took b back and gave e', ['a', 'b', 'd'], ['a', 'c', 'e'], ['c'], ['a', 'e', 'd']],
  ['both did the same', ['a', 'b', 'd'], ['a', 'b', 'd'], [], ['a', 'b', 'd']],
])("a supplier's stores keep what a colleague has changed meanwhile: %s", (_, chosen, stored, withdrawn, merged) =>
  expect(changedStores({ opened, chosen, stored })).toMatchObject({ withdrawn, merged }),
);
