import { gzipSync } from 'node:zlib';
import type { Browser, Page } from '@playwright/test';
import { scenario } from '../e2e/people';
import { shownAt } from './frames';
import { signIn } from './signIn';
import { type Bench, median } from './types';

const ROUNDS = 5;
/** From the address to the moment that a tab bar, or the button of the sign-in, shows. */
async function timeUntilShown(page: Page, url: string, role: 'tab' | 'button'): Promise<number> {
  await page.goto(url, { waitUntil: 'commit' });
  return shownAt(page, `[role=${role}]`);
}
/** The code that comes until then, packed, in KB. */
async function measureCode(page: Page, url: string, role: 'tab' | 'button'): Promise<number> {
  await page.goto('about:blank'); // nothing of the page before is still on its way
  const sizes: Promise<number>[] = [];
  page.on('response', (response) => {
    if (response.url().endsWith('.js')) sizes.push(response.body().then((code) => gzipSync(code).length));
  });
  await timeUntilShown(page, url, role);
  page.removeAllListeners('response');
  return (await Promise.all(sizes)).reduce((sum, one) => sum + one, 0) / 1000;
}
/** For somebody who opens it for the first time. */
async function measureFirstVisits(browser: Browser, measure: (page: Page) => Promise<number>): Promise<number> {
  const durations: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
    durations.push(await measure(await context.newPage()));
    await context.close();
  }
  return median(durations);
}
/** From the address to the first thing on the screen. */
async function timeUntilPainted(page: Page, url: string): Promise<number> {
  await timeUntilShown(page, url, 'button');
  return page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN);
}
const measureReturns = async (page: Page, url: string): Promise<number> => {
  const durations: number[] = [];
  for (let round = 0; round < ROUNDS; round++) durations.push(await timeUntilShown(page, url, 'tab'));
  return median(durations);
};
/** What loads before anybody can sign in, and how soon that is; then the way of somebody who is signed in. */
export const start: Bench = async ({ page, origin }) => {
  const browser = page.context().browser();
  if (!browser) throw new Error('No browser');
  const signInCode = await measureCode(page, origin, 'button');
  const firstPaint = await measureFirstVisits(browser, (one) => timeUntilPainted(one, origin));
  const signInShown = await measureFirstVisits(browser, (one) => timeUntilShown(one, origin, 'button'));
  await signIn(page, origin);
  const homeCode = await measureCode(page, origin, 'tab');
  const homeShown = await measureReturns(page, origin);
  await scenario(page, { delay: 300 });
  const slowHomeShown = await measureReturns(page, origin);
  // Another app to compare with, where one runs: EXAMPLE=http://127.0.0.1:8099 npm run bench
  const example = process.env.EXAMPLE;
  const exampleShown = example
    ? await measureFirstVisits(browser, (one) => timeUntilShown(one, example, 'tab'))
    : Infinity;
  const exampleText = example ? ` (the example: ${exampleShown.toFixed(0)} ms)` : '';
  return [
    { name: 'JavaScript before the sign-in, gzipped', value: signInCode, limit: 340, unit: 'KB' },
    { name: 'and from there to the home page', value: homeCode - signInCode, limit: 165, unit: 'KB' },
    { name: 'start to the first thing seen', value: firstPaint, limit: signInShown / 2, unit: 'ms' },
    { name: `start to the sign-in${exampleText}`, value: signInShown, limit: exampleShown * 1.5, unit: 'ms' },
    {
      name: `start to the home page, signed in${exampleText}`,
      value: homeShown,
      limit: exampleShown * 1.5,
      unit: 'ms',
    },
    { name: 'the same with 300 ms before each answer', value: slowHomeShown, limit: homeShown * 1.5 + 600, unit: 'ms' },
  ];
};
