/*
 * Takes four pictures of the payment flow page as headquarters: as loaded, with the filter open,
 * after picking 子商户, and after clicking a 支付成功 entry. Width 390 at scale factor 2 makes each image
 * 780 pixels wide.
 */
import { test } from '@playwright/test';
import { signIn } from './people';
test.use({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2 });
test('look', async ({ page }) => {
  page.setDefaultTimeout(8000);
  await signIn(page, 'headquarters', '/paymentFlow');
  await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/pf1.png' });
  await page.getByRole('button', { name: '筛选' }).first().click();
  await page.waitForTimeout(600);
  await page.screenshot({ path: '/tmp/pf2.png' });
  await page.getByText('子商户').click();
  await page.waitForTimeout(800);
  await page.screenshot({ path: '/tmp/pf3.png' });
  // Loading the page again drops the open filter, which could cover the entry clicked next.
  await page.goto('/paymentFlow');
  await page.getByText('支付成功').first().click();
  await page.waitForTimeout(1000);
  await page.screenshot({ path: '/tmp/pf4.png' });
});
