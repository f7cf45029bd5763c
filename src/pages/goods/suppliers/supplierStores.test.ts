import { changedStores } from './supplierStores';

const opened = ['a', 'b', 'c'];
test.each([
  { name: 'as before', chosen: opened, stored: opened, withdrawn: [], merged: opened },
  { name: 'one less, one more', chosen: ['a', 'b', 'd'], stored: opened, withdrawn: ['c'], merged: ['a', 'b', 'd'] },
  {
    name: 'a colleague took b back and gave e',
    chosen: ['a', 'b', 'd'],
    stored: ['a', 'c', 'e'],
    withdrawn: ['c'],
    merged: ['a', 'e', 'd'],
  },
  {
    name: 'both did the same',
    chosen: ['a', 'b', 'd'],
    stored: ['a', 'b', 'd'],
    withdrawn: [],
    merged: ['a', 'b', 'd'],
  },
])("a supplier's stores keep what a colleague has changed meanwhile: $name", ({ chosen, stored, withdrawn, merged }) =>
  expect(changedStores({ opened, chosen, stored })).toMatchObject({ withdrawn, merged }),
);
