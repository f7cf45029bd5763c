import { changedStores, mayChange } from './places';

test.each([
  ['HEADQUARTER', 'HEADQUARTER', 'h1', true],
  ['HEADQUARTER', 'HEADQUARTER', 's1', false], // the headquarters looks at a store
  ['HEADQUARTER', 'LOCATION', 's1', true],
  ['COMMON', 'HEADQUARTER', 'h1', false],
  ['COMMON', 'LOCATION', 'h1', true],
] as const)('%s, supplier of %s, listed at %s: %s', (place, create_source, location, may) =>
  expect(mayChange({ create_source }, location, { place, locationId: 'h1' })).toBe(may),
);

const seen = ['a', 'b', 'c'];
test.each([
  ['as before', seen, seen, [], seen],
  ['one less, one more', ['a', 'b', 'd'], seen, ['c'], ['a', 'b', 'd']],
  ['a colleague took b back and gave e', ['a', 'b', 'd'], ['a', 'c', 'e'], ['c'], ['a', 'e', 'd']],
  ['both did the same', ['a', 'b', 'd'], ['a', 'b', 'd'], [], ['a', 'b', 'd']],
])('stores of a supplier: %s', (_, chosen, now, takenBack, have) =>
  expect(changedStores(seen, chosen, now)).toMatchObject({ takenBack, have }),
);
