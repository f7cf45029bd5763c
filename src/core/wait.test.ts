import { delay, mapConcurrently } from './wait';

test('mapConcurrently works on four at a time, and keeps the order of the results', async () => {
  let active = 0;
  let maxActive = 0;
  const times = [30, 1, 20, 1, 10, 1, 1, 1, 1];
  const results = await mapConcurrently(times, async (ms) => {
    maxActive = Math.max(maxActive, (active += 1));
    await delay(ms);
    active -= 1;
    return ms * 2;
  });
  expect([results, maxActive]).toEqual([times.map((ms) => ms * 2), 4]);
});
