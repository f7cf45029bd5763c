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
test.each<{ name: string; events: PagedEvent<number>[]; rows: number[]; phase: string }>([
  { name: 'a full page leaves more to come', events: [start, answer(1, 1, 2)], rows: [1, 2], phase: 'idle' },
  {
    name: 'a short page is the end',
    events: [start, answer(1, 1, 2), more, answer(2, 3)],
    rows: [1, 2, 3],
    phase: 'end',
  },
  {
    name: 'an answer longer than a page is everything',
    events: [start, answer(1, 1, 2, 3), more],
    rows: [1, 2, 3],
    phase: 'end',
  },
  {
    name: 'the same page once more is the end',
    events: [start, answer(1, 1, 2), more, answer(2, 1, 2)],
    rows: [1, 2],
    phase: 'end',
  },
  { name: 'an old answer is dropped', events: [start, start, answer(1, 9, 9)], rows: [], phase: 'loading' },
  {
    name: 'a failed page is asked again',
    events: [start, answer(1, 1, 2), more, { type: 'failure', callNumber: 2 }, more, answer(3, 3, 4)],
    rows: [1, 2, 3, 4],
    phase: 'idle',
  },
  {
    name: 'after a failed reload the shown rows are asked for once more, and not the next page',
    events: [start, answer(1, 1, 2), { type: 'reload' }, { type: 'failure', callNumber: 2 }, more],
    rows: [1, 2],
    phase: 'reloading',
  },
  {
    name: 'a refresh keeps the rows until its answer',
    events: [start, answer(1, 1, 2), { type: 'refresh' }],
    rows: [1, 2],
    phase: 'refreshing',
  },
  {
    name: 'a refresh overtakes a page under way',
    events: [start, answer(1, 1, 2), more, { type: 'refresh' }, answer(2, 3, 4), answer(3, 5, 6)],
    rows: [5, 6],
    phase: 'idle',
  },
  {
    name: 'after several pages were read again, further ones follow',
    events: [start, answer(1, 1, 2), more, answer(2, 3, 4), { type: 'reload' }, answer(3, 1, 2, 3, 4), more],
    rows: [1, 2, 3, 4],
    phase: 'loadingMore',
  },
  {
    name: 'an empty list is read again, too',
    events: [start, answer(1), { type: 'reload' }, answer(2, 1)],
    rows: [1],
    phase: 'end',
  },
  {
    name: 'the timer waits for a page under way',
    events: [start, answer(1, 1, 2), more, { type: 'timer' }, answer(2, 3, 4)],
    rows: [1, 2, 3, 4],
    phase: 'idle',
  },
  {
    name: 'the timer leaves an empty list in sight',
    events: [start, answer(1), { type: 'timer' }],
    rows: [],
    phase: 'reloading',
  },
  {
    name: 'a change is shown until the rows have been read again',
    events: [start, answer(1, 1), { type: 'updateAndReload', update: () => [7] }],
    rows: [7],
    phase: 'reloading',
  },
  {
    name: 'an update of the rows leaves the page under way',
    events: [start, answer(1, 1, 2), more, { type: 'updateRows', update: () => [7, 2] }, answer(2, 3)],
    rows: [7, 2, 3],
    phase: 'end',
  },
  { name: 'nothing follows the end', events: [start, answer(1, 1), more], rows: [1], phase: 'end' },
])('$name', ({ events, rows, phase }) => {
  expect(run(...events)).toMatchObject({ rows, phase });
});

test('a row is shown once, but all of those that came without their key', () => {
  const rows = [{ id: '1' }, { id: '1' }, {}, {}] as readonly { id: string }[];
  expect(uniqueBy(rows, ({ id }) => id)).toEqual([{ id: '1' }, {}, {}]);
});
