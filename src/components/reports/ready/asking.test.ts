import { success } from '@/core/server/http';
import { question } from './asking';

test('a list that is null is one that is left out', async () => {
  const answer = success({ data: { days: null, sum: '0.00' } });
  const asked = question(
    () => Promise.resolve(answer),
    () => ({}),
  );
  expect((await asked.ask({})).success().data).toEqual({ sum: '0.00' });
});
