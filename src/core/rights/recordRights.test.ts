import { mayChange } from './recordRights';

test.each([
  { workplace: 'HEADQUARTER', create_source: 'HEADQUARTER', location: 'h1', may: true },
  { workplace: 'HEADQUARTER', create_source: 'HEADQUARTER', location: 's1', may: false }, // the headquarters looks at a store
  { workplace: 'HEADQUARTER', create_source: 'LOCATION', location: 's1', may: true },
  { workplace: 'COMMON', create_source: 'HEADQUARTER', location: 'h1', may: false },
  { workplace: 'COMMON', create_source: 'LOCATION', location: 'h1', may: true },
] as const)(
  '$workplace, record of $create_source, listed at $location: $may',
  ({ workplace, create_source, location, may }) =>
    expect(mayChange({ create_source }, { workplace, locationId: 'h1', scope: {} }, location)).toBe(may),
);
