import { mayChange } from './records';

test.each([
  ['HEADQUARTER', 'HEADQUARTER', 'h1', true],
  ['HEADQUARTER', 'HEADQUARTER', 's1', false], // the headquarters looks at a store
  ['HEADQUARTER', 'LOCATION', 's1', true],
  ['COMMON', 'HEADQUARTER', 'h1', false],
  ['COMMON', 'LOCATION', 'h1', true],
] as const)('%s, record of %s, listed at %s: %s', (place, create_source, location, may) =>
  expect(mayChange({ create_source }, { place, locationId: 'h1', scope: {} }, location)).toBe(may),
);
