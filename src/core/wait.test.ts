import { delay, forEachOf } from './wait';

test('the same work for each, four at a time, in their order', async () => {
  let running = 0;
  let most = 0;
  const times = [30, 1, 20, 1, 10, 1, 1, 1, 1];
  const done = await forEachOf(times, async (ms) => {
    most = Math.max(most, (running += 1));
    await delay(ms);
    running -= 1;
    return ms * 2;
  });
  expect([done, most]).toEqual([times.map((ms) => ms * 2), 4]);
});
