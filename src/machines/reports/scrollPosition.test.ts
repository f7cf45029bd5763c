import { pageView } from './scrollPosition';

test('a page of a thousand tables tells them their places once, and each draws the rows in view', async () => {
  const view = pageView();
  const tables = Array.from({ length: 1000 }, (_, index) => `${index}`);
  const listener = jest.fn();
  view.order(tables);
  view.watch(listener);
  for (const table of tables) view.place(table, 4800);
  await Promise.resolve();
  expect(listener).toHaveBeenCalledTimes(1);
  view.scroll(4800 * 500 + 2400, 480);
  expect(view.rows('499', 48)[0]).toBeGreaterThanOrEqual(100);
  const [from, to] = view.rows('500', 48);
  expect(from).toBeLessThanOrEqual(50);
  expect(from).toBeGreaterThan(30);
  expect(to).toBeGreaterThanOrEqual(60);
});
