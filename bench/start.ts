import { gzipSync } from 'node:zlib';
import type { Browser, Page } from '@playwright/test';
import { scenario } from '../e2e/people';
import { shownAt } from './frames';
import { signIn } from './signIn';
import { type Bench, median } from './types';

const ROUNDS = 5;
/** From the address to the moment that a tab bar, or the button of the sign-in, shows. */
async function shown(page: Page, url: string, role: 'tab' | 'button'): Promise<number> {
  await page.goto(url, { waitUntil: 'commit' });
  return shownAt(page, `[role=${role}]`);
}
/** The code that comes until then, packed, in KB. */
async function weigh(page: Page, url: string, role: 'tab' | 'button'): Promise<number> {
  await page.goto('about:blank'); // nothing of the page before is still on its way
  const weighed: Promise<number>[] = [];
  page.on('response', (answer) => {
    if (answer.url().endsWith('.js')) weighed.push(answer.body().then((code) => gzipSync(code).length));
  });
  await shown(page, url, role);
  page.removeAllListeners('response');
  return (await Promise.all(weighed)).reduce((sum, one) => sum + one, 0) / 1000;
}
/** For somebody who opens it for the first time. */
async function fresh(browser: Browser, time: (page: Page) => Promise<number>): Promise<number> {
  const took: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
    took.push(await time(await context.newPage()));
    await context.close();
  }
  return median(took);
}
/** From the address to the first thing on the screen. */
async function anything(page: Page, url: string): Promise<number> {
  await shown(page, url, 'button');
  return page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN);
}
const again = async (page: Page, url: string): Promise<number> => {
  const took: number[] = [];
  for (let round = 0; round < ROUNDS; round++) took.push(await shown(page, url, 'tab'));
  return median(took);
};
/** What loads before anybody can sign in, and how soon that is; then the way of somebody who is signed in. */
export const start: Bench = async ({ page, origin }) => {
  const browser = page.context().browser();
  if (!browser) throw new Error('No browser');
  const before = await weigh(page, origin, 'button');
  const name = await fresh(browser, (one) => anything(one, origin));
  const first = await fresh(browser, (one) => shown(one, origin, 'button'));
  await signIn(page, origin);
  const all = await weigh(page, origin, 'tab');
  const home = await again(page, origin);
  await scenario(page, { slow: 300 });
  const slow = await again(page, origin);
  // Another app to compare with, where one runs: EXAMPLE=http://127.0.0.1:8099 npm run bench
  const other = process.env.EXAMPLE;
  const theirs = other ? await fresh(browser, (one) => shown(one, other, 'tab')) : Infinity;
  const beside = other ? ` (the example: ${theirs.toFixed(0)} ms)` : '';
  return [
    { name: 'JavaScript before the sign-in, gzipped', value: before, limit: 340, unit: 'KB' },
    { name: 'and from there to the home page', value: all - before, limit: 165, unit: 'KB' },
    { name: 'start to the first thing seen', value: name, limit: first / 2, unit: 'ms' },
    { name: `start to the sign-in${beside}`, value: first, limit: theirs * 1.5, unit: 'ms' },
    { name: `start to the home page, signed in${beside}`, value: home, limit: theirs * 1.5, unit: 'ms' },
    { name: 'the same with 300 ms before each answer', value: slow, limit: home * 1.5 + 600, unit: 'ms' },
  ];
};
