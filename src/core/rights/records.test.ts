import { mayChange } from './records';

test.each([
  { place: 'HEADQUARTER', create_source: 'HEADQUARTER', location: 'h1', may: true },
  { place: 'HEADQUARTER', create_source: 'HEADQUARTER', location: 's1', may: false }, // the headquarters looks at a store
  { place: 'HEADQUARTER', create_source: 'LOCATION', location: 's1', may: true },
  { place: 'COMMON', create_source: 'HEADQUARTER', location: 'h1', may: false },
  { place: 'COMMON', create_source: 'LOCATION', location: 'h1', may: true },
] as const)('$place, record of $create_source, listed at $location: $may', ({ place, create_source, location, may }) =>
  expect(mayChange({ create_source }, { place, locationId: 'h1', scope: {} }, location)).toBe(may),
);
