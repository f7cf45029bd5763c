/*
 * Takes phone-sized screenshots of the group-buying list, form, data and poster pages in both
 * languages. The language is stored after signing in and applies from the first goto on; the
 * poster pictures depend on the form opened just before them.
 */
import { test } from '@playwright/test';
import { signIn } from './people';
import { button } from './hands';
for (const lang of ['zh', 'en'])
  test(`look ${lang}`, async ({ page }) => {
    test.setTimeout(240000);
    page.setDefaultTimeout(8000);
    page.on('console', (m) => m.type() === 'error' && console.log('ERR', m.text().slice(0, 300)));
    page.on('pageerror', (e) => console.log('PE', e.message.slice(0, 300)));
    await page.setViewportSize({ width: 390, height: 844 });
    await signIn(page, 'headquarters');
    await page.evaluate((l) => localStorage.setItem('systemLanguage', l), lang);
    const shot = async (n: string) => { await page.waitForTimeout(700); await page.screenshot({ path: `/tmp/m-group/${lang}-${n}.png` }); };
    // Stretches the window to 2300 pixels so a long form fits into one picture, then restores 844
    // for the shots that follow. The pause inside shot also gives the page time to lay itself out
    // at the new height.
    const tall = async (n: string) => { await page.setViewportSize({ width: 390, height: 2300 }); await shot(n); await page.setViewportSize({ width: 390, height: 844 }); };
    await page.goto('/groupBuying'); await shot('1list');
    await page.goto('/addGroupBuying?groupBuyid=3&activity_type=CUSTOMER_STEP'); await tall('2step');
    await page.goto('/addGroupBuying?activity_type=DEFAULT'); await tall('3new');
    await page.goto('/addGroupBuying?groupBuyid=1&activity_type=DEFAULT'); await tall('4past');
    await page.goto('/groupBuyingData?id=3'); await shot('5data');
    await page.goto('/addGroupBuying?groupBuyid=5&activity_type=DEFAULT'); await shot('6wait');
    await button(page, lang === 'zh' ? '推广' : 'Share').click(); await shot('7poster');
    await tall('8poster');
  });
