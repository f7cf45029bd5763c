import type { Browser, Page } from '@playwright/test';
import { gzipSync } from 'node:zlib';
import { signIn, weather } from '../e2e/people';
import { shownAt } from './frames';
import { type Bench, median } from './types';

const ROUNDS = 5;
/** From the address to the moment that a tab bar, or the button of the sign-in, shows. */
async function shown(page: Page, url: string, role: 'tab' | 'button'): Promise<number> {
  await page.goto(url, { waitUntil: 'commit' });
  return shownAt(page, `[role=${role}]`);
}
async function fresh(browser: Browser, url: string, role: 'tab' | 'button'): Promise<number> {
  const took: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
    took.push(await shown(await context.newPage(), url, role));
    await context.close();
  }
  return median(took);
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
  let bytes = 0;
  const weighed: Promise<void>[] = [];
  page.on('response', (response) => {
    if (!response.url().includes('.js')) return;
    weighed.push(response.body().then((body) => void (bytes += gzipSync(body).length)));
  });
  await shown(page, origin, 'button');
  await Promise.all(weighed);
  page.removeAllListeners('response');
  const first = await fresh(browser, origin, 'button');
  await signIn(page, 'manager');
  const home = await again(page, origin);
  await weather(page, { slow: 300 });
  const slow = await again(page, origin);
  // Another app to compare with, where one runs: EXAMPLE=http://127.0.0.1:8099 npm run bench
  const other = process.env.EXAMPLE;
  const theirs = other ? await fresh(browser, other, 'tab') : Infinity;
  const beside = other ? ` (the example: ${theirs.toFixed(0)} ms)` : '';
  return [
    { name: 'JavaScript before the sign-in, gzipped', value: bytes / 1000, limit: 350, unit: 'KB' },
    { name: `start to the sign-in${beside}`, value: first, limit: theirs * 1.5, unit: 'ms' },
    { name: `start to the home page, signed in${beside}`, value: home, limit: theirs * 1.5, unit: 'ms' },
    { name: 'the same with 300 ms before each answer', value: slow, limit: home * 1.5 + 600, unit: 'ms' },
  ];
};
