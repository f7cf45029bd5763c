import type { StaffPair } from '@/core/api/staff';
import { mergePairLists } from './mergeRights';

const pair = (id: string | undefined, role_id: string, ...stores: string[]): StaffPair => ({
  id,
  staff_pair_role_list: [{ role_id, role_name: role_id }],
  staff_pair_location_list: stores.map((location_id) => ({ location_id, location_name: location_id })),
});
const textsOf = (pairs: readonly StaffPair[]) =>
  pairs.map(
    ({ id = 'new', staff_pair_role_list: [role] = [], staff_pair_location_list: stores = [] }) =>
      `${id} ${role?.role_id} ${stores.map(({ location_id }) => location_id).join()}`,
  );
const [a, b] = [pair('a', 'r', '1'), pair('b', 'r', '2')];

test.each<{ name: string; stored: StaffPair[]; values: StaffPair[]; expected: string[] | 'conflict' }>([
  // the stored pairs, those edited here; both were [a, b]
  {
    name: 'a colleague has changed another one',
    stored: [a, pair('b', 'q', '2')],
    values: [pair('a', 'q', '1'), b],
    expected: ['a q 1', 'b q 2'],
  },
  { name: 'a colleague has added one', stored: [a, b, pair('c', 'r', '3')], values: [a], expected: ['a r 1', 'c r 3'] },
  { name: 'a colleague has removed one', stored: [b], values: [a, pair('b', 'r', '2', '4')], expected: ['b r 2,4'] },
  {
    name: 'both have added one',
    stored: [a, b, pair('c', 'r', '3')],
    values: [a, b, pair(undefined, 'q', '4')],
    expected: ['a r 1', 'b r 2', 'c r 3', 'new q 4'],
  },
  {
    name: 'both have changed one: his roles and your stores together are what nobody gave',
    stored: [pair('a', 'q', '1'), b],
    values: [pair('a', 'r', '1', '4'), b],
    expected: 'conflict',
  },
  {
    name: 'a colleague has removed what was changed here',
    stored: [b],
    values: [pair('a', 'q', '1'), b],
    expected: 'conflict',
  },
  {
    name: 'both have added the same store',
    stored: [a, b, pair('c', 'r', '3')],
    values: [a, b, pair(undefined, 'q', '3')],
    expected: 'conflict',
  },
  {
    name: 'both have done the same',
    stored: [pair('a', 'q', '1'), b],
    values: [pair('a', 'q', '1'), b],
    expected: ['a q 1', 'b r 2'],
  },
  {
    name: 'both have done the same, and the colleague has changed another one',
    stored: [pair('a', 'q', '1'), pair('b', 'q', '2')],
    values: [pair('a', 'q', '1'), b],
    expected: ['a q 1', 'b q 2'],
  },
  {
    name: 'one gets what the other one gave: each stays itself, or one of them would be lost',
    stored: [a, b],
    values: [pair('a', 'r', '2'), pair('b', 'r', '3')],
    expected: ['a r 2', 'b r 3'],
  },
  {
    name: 'a new one gets what another one gave',
    stored: [a, b],
    values: [a, pair('b', 'r', '3'), pair(undefined, 'r', '2')],
    expected: ['a r 1', 'b r 3', 'new r 2'],
  },
])('$name', ({ stored, values, expected }) => {
  const { pairs, conflict } = mergePairLists(stored, { opened: [a, b], values });
  expect(conflict ? 'conflict' : textsOf(pairs)).toEqual(expected);
  if (conflict) expect(pairs).toBe(stored);
});

test('what arrived without an answer is not added again, also when more was changed since', () => {
  const unanswered = [a, b, pair(undefined, 'q', '3')];
  const stored = [a, b, pair('c', 'q', '3')];
  expect(mergePairLists(stored, { opened: [a, b], values: unanswered }).pairs).toBe(stored);
  const merged = mergePairLists(stored, { opened: [a, b], values: [a, ...unanswered.slice(2)], unanswered });
  expect(textsOf(merged.pairs)).toEqual(['a r 1', 'c q 3']);
});
test("rights that were sent without an answer aren't taken for a colleague's, and go when they are taken back", () => {
  const unanswered = [pair('a', 'q', '1'), b, pair(undefined, 'q', '3')];
  const stored = [pair('a', 'q', '1'), pair('b', 'q', '2'), pair('c', 'q', '3')]; // a colleague has changed b
  const merge = (values: StaffPair[]) => mergePairLists(stored, { opened: [a, b], values, unanswered });
  expect(merge(unanswered)).toEqual({ pairs: stored, conflict: false });
  expect(textsOf(merge([a, b]).pairs)).toEqual(['a r 1', 'b q 2']);
});
