import { hasConflicts, mergeChanges } from './merge';

interface Row {
  who: string;
  opened: unknown;
  unanswered?: unknown;
  values: unknown;
  stored: unknown;
  merged: unknown;
  isConflict?: true;
}
/** The table of merge.ts. */
test.each<Row>([
  { who: 'only the colleague has changed it', opened: 'A', values: 'A', stored: 'B', merged: 'B' },
  { who: 'only the user has', opened: 'A', values: 'B', stored: 'A', merged: 'B' },
  { who: 'both have', opened: 'A', values: 'B', stored: 'C', merged: 'B', isConflict: true },
  { who: 'a lost save has stored it', opened: 'A', unanswered: 'B', values: 'B', stored: 'B', merged: 'B' },
  { who: 'the user has taken that back', opened: 'A', unanswered: 'B', values: 'A', stored: 'B', merged: 'A' },
  {
    who: 'both have added ids',
    opened: ['A'],
    values: ['A', 'B'],
    stored: ['A', 'C'],
    merged: ['A', 'C', 'B'],
  },
  {
    who: 'an id from a lost save was removed again',
    opened: ['A'],
    unanswered: ['A', 'B'],
    values: ['A'],
    stored: ['A', 'B', 'C'],
    merged: ['A', 'C'],
  },
  {
    who: 'an id that a lost save has removed was added again',
    opened: ['A', 'B'],
    unanswered: ['A'],
    values: ['A', 'B'],
    stored: ['A', 'C'],
    merged: ['A', 'C', 'B'],
  },
])('$who: $merged stays', ({ opened, unanswered, values, stored, merged, isConflict = false }) => {
  const changes = {
    opened: { field: opened },
    values: { field: values },
    unanswered: unanswered === undefined ? undefined : { field: unanswered },
  };
  expect(mergeChanges({ field: stored }, changes)).toEqual({ field: merged });
  expect(hasConflicts({ field: stored }, changes)).toBe(isConflict);
});

test('what colleagues saved meanwhile stays, field by field', () => {
  const opened = { price: 2, audit: false, stores: ['s1'], codes: { length: 6, prefix: 'A' } };
  const values = { ...opened, audit: true, codes: { ...opened.codes, prefix: 'B' } };
  const stored = { price: 3, audit: false, stores: ['s1', 's2'], codes: { length: 8, prefix: 'A' }, fresh: 1 };
  expect(mergeChanges<object>(stored, { opened, values })).toEqual({
    price: 3,
    audit: true,
    stores: ['s1', 's2'],
    codes: { length: 8, prefix: 'B' },
    fresh: 1,
  });
  // What was taken out of a part stays out.
  const emptied = { opened: { codes: { length: 6, prefix: 'A' } }, values: { codes: { length: 6 } } };
  expect(mergeChanges<object>(stored, emptied)).toMatchObject({ codes: { length: 8, prefix: undefined } });
  expect(mergeChanges<object>({ name: 'a' }, { opened: { badge: 'b' }, values: { badge: null } })).toEqual({
    name: 'a',
  });
  // In a list of ids, what each person has added and removed.
  const stores = { opened: { ids: ['s1', 's2'] }, values: { ids: ['s2', 's3'] } };
  expect(mergeChanges({ ids: ['s1', 's2', 's4'] }, stores)).toEqual({ ids: ['s2', 's4', 's3'] });
  expect(mergeChanges<object>({}, stores)).toEqual({ ids: ['s3'] }); // an empty list that the service has left out
  // A change that was sent without an answer, and taken back since.
  const unanswered = { ...values, codes: { ...values.codes, length: 4 } };
  expect(mergeChanges<object>(unanswered, { opened, unanswered, values: opened })).toEqual(opened);
  const back = { opened: { ids: ['s1', 's2'] }, unanswered: { ids: ['s1'] }, values: { ids: ['s1', 's2'] } };
  expect(mergeChanges({ ids: ['s1', 's4'] }, back)).toEqual({ ids: ['s1', 's4', 's2'] });
});
