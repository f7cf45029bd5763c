import { notLoaded, type PagedState, type PagedEvent, pagedReducer, uniqueBy } from './pagedState';

const run = (...events: PagedEvent<number>[]): PagedState<number> =>
  events.reduce(pagedReducer<number>, notLoaded as PagedState<number>);
const answer = (callNumber: number, ...rows: number[]): PagedEvent<number> => ({
  type: 'answer',
  callNumber,
  rows,
  pageSize: 2,
});
const start = { type: 'newQuery', query: '' } as const;
const more = { type: 'loadMore' } as const;
test.each([
  ['a full page leaves more to come', [start, answer(1, 1, 2)], [1, 2], 'idle'],
  ['a short page is the end', [start, answer(1, 1, 2), more, answer(2, 3)], [1, 2, 3], 'end'],
  ['an answer longer than a page is everything', [start, answer(1, 1, 2, 3), more], [1, 2, 3], 'end'],
  ['the same page once more is the end', [start, answer(1, 1, 2), more, answer(2, 1, 2)], [1, 2], 'end'],
  ['an old answer is dropped', [start, start, answer(1, 9, 9)], [], 'loading'],
  [
    'a failed page is asked again',
    [start, answer(1, 1, 2), more, { type: 'failure', callNumber: 2 }, more, answer(3, 3, 4)],
    [1, 2, 3, 4],
    'idle',
  ],
  [
    'after a failed reload the shown rows are asked for once more, and not the next page',
    [start, answer(1, 1, 2), { type: 'reload' }, { type: 'failure', callNumber: 2 }, more],
    [1, 2],
    'reloading',
  ],
  ['a refresh keeps the rows until its answer', [start, answer(1, 1, 2), { type: 'refresh' }], [1, 2], 'refreshing'],
  [
    'a refresh overtakes a page under way',
    [start, answer(1, 1, 2), more, { type: 'refresh' }, answer(2, 3, 4), answer(3, 5, 6)],
    [5, 6],
    'idle',
  ],
  [
    'after several pages were read again, further ones follow',
    [start, answer(1, 1, 2), more, answer(2, 3, 4), { type: 'reload' }, answer(3, 1, 2, 3, 4), more],
    [1, 2, 3, 4],
    'loadingMore',
  ],
  ['an empty list is read again, too', [start, answer(1), { type: 'reload' }, answer(2, 1)], [1], 'end'],
  [
    'the timer waits for a page under way',
    [start, answer(1, 1, 2), more, { type: 'timer' }, answer(2, 3, 4)],
    [1, 2, 3, 4],
    'idle',
  ],
  ['the timer leaves an empty list in sight', [start, answer(1), { type: 'timer' }], [], 'reloading'],
  [
    'a change is shown until the rows have been read again',
    [start, answer(1, 1), { type: 'updateAndReload', update: () => [7] }],
    [7],
    'reloading',
  ],
  [
    'an update of the rows leaves the page under way',
    [start, answer(1, 1, 2), more, { type: 'updateRows', update: () => [7, 2] }, answer(2, 3)],
    [7, 2, 3],
    'end',
  ],
  ['nothing follows the end', [start, answer(1, 1), more], [1], 'end'],
] as [string, PagedEvent<number>[], number[], string][])('%s', (_, events, rows, phase) => {
  expect(run(...events)).toMatchObject({ rows, phase });
});

test('a row is shown once, but all of those that came without their key', () => {
  const rows = [{ id: '1' }, { id: '1' }, {}, {}] as readonly { id: string }[];
  expect(uniqueBy(rows, ({ id }) => id)).toEqual([{ id: '1' }, {}, {}]);
});
