/*
 * Photographs the customer order page in Chinese and in English through one continuous visit:
 * loading slowly, loaded, with items counted, under review, with a remark, after a reload, and
 * with a failing call. The pictures are meant to be looked at; the steps build on each other, so
 * the review shows the items added before it.
 */
import { expect, test } from '@playwright/test';
import { agree, button, scan } from './hands';
import { signIn, weather } from './people';
for (const lang of ['zh', 'en'])
  test(`look ${lang}`, async ({ page }) => {
    page.setDefaultTimeout(8000);
    page.on('console', (m) => m.type() === 'error' && console.log(m.text().slice(0, 300)));
    page.on('pageerror', (m) => console.log('PAGEERROR', m));
    const shot = (n: string) => page.screenshot({ path: `/tmp/s-goods/${lang}-${n}.png` });
    await signIn(page);
    await page.evaluate((l) => localStorage.setItem('systemLanguage', l), lang);
    // The delay has to be set before the page opens to affect its first requests; it is lifted
    // after the waiting picture.
    await weather(page, { slow: 1500 });
    await page.goto('/orderForCustomer');
    await page.waitForTimeout(2500);
    await shot('0-wait');
    await weather(page, { slow: 0 });
    await page.waitForTimeout(3000);
    await shot('1-goods');
    // The pattern accepts the Chinese label or several English verbs, so one locator serves both
    // languages.
    const plus = page.getByRole('button', { name: /^(增加|Add|More|Increase).*小白菜/ });
    await plus.first().click();
    await plus.first().click();
    await page
      .getByRole('button', { name: /有机上海青/ })
      .last()
      .click();
    await page.waitForTimeout(300);
    await shot('2-count');
    await page.getByRole('button', { name: lang === 'zh' ? '下一步' : /next/i }).click();
    await page.waitForTimeout(1200);
    await shot('3-review');
    await page
      .locator('textarea')
      .first()
      .fill('分开装袋，尽快上菜，不要香菜，需要餐具两份，谢谢。再加一点点辣椒油放旁边');
    await shot('4-remark');
    await page.reload();
    await page.waitForTimeout(2500);
    await shot('5-reload');
    await weather(page, { failing: [{ call: 'pos_memos' }] });
    // The page has already loaded its data, so it takes a reload to run into the failing call.
    await page.reload();
    await page.waitForTimeout(2500);
    await shot('6-failed');
  });
