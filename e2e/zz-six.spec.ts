import { expect, test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { colleague, signIn, weather } from './people';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, '').slice(0, 80), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); });
test('two people sort', async ({ page }) => {
  await signIn(page, 'headquarters', '/category');
  await button(page, '排序').first().click(); await page.waitForTimeout(600);
  const theirs = await colleague(page, 'headquarters', '/category'); await button(theirs, '排序').first().click(); await theirs.waitForTimeout(600);
  for (const one of ['日用百货', '酒水饮料', '粮油调味']) await button(theirs, `${one}置顶`).click();
  await say(theirs, 'theirs', 200);
  await button(page, '套餐置顶').click(); await say(page, 'mine', 200); await page.waitForTimeout(800); await say(page, 'mine later', 200);
  await weather(page, { slow: 300 });
  for (const one of ['肉禽蛋品', '现制饮品', '套餐']) await button(page, `${one}置底`).click();
  await say(page, 'three quick', 200); await page.waitForTimeout(2500); await say(page, 'three quick later', 200);
  await button(page, '返回').click(); await page.waitForTimeout(1500); await say(page, 'tree', 300);
  await page.waitForTimeout(1000);
  await button(page, '排序').nth(0).click(); await say(page, 'second level', 200);
});
test('a drag', async ({ page }) => {
  await signIn(page, 'headquarters', '/sortCategory'); await page.waitForTimeout(800);
  const sent = page.waitForRequest(/reorder/);
  await page.mouse.move(35, 82); await page.mouse.down(); await page.waitForTimeout(300);
  for (let y = 90; y < 240; y += 10) { await page.mouse.move(35, y); await page.waitForTimeout(20); }
  await page.mouse.up();
  console.log((await sent).postData()); await say(page, 'dragged', 200);
});
test('sort only a clerk', async ({ page }) => { await signIn(page, 'clerk', '/sortCategory'); await say(page, 'clerk', 200); });
