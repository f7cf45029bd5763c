import { success } from '@/core/server/http';
import { deletionOf } from './deletion';

const others = Array.from({ length: 1000 }, (_, at) => ({ id: `other ${at}` })); // as many as come at once
test.each([
  ['all of them are gone', [], 'done'],
  ['one is left', ['2'], 'notDone'],
])('a deletion without an answer, and %s at the end of a long list', async (_, remaining, expected) => {
  const find = async ({ offset }: { offset: number }) =>
    success({ data: offset ? remaining.map((id) => ({ id })) : others });
  expect(await deletionOf(['1', '2'], jest.fn(), find).findAnswer()).toMatchObject({ is: expected });
});
