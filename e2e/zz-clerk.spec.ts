/*
 * Opens the same list of addresses as a clerk and as headquarters, so that the two logs and
 * picture sets can be compared. Each stop leaves a screenshot, the address the browser ended on
 * and the start of the page text; later stops also try the save button without filling anything
 * in.
 */
import { test } from '@playwright/test';
import { signIn } from './people';
/**
 * Order matters: the index numbers the screenshots, and saving is tried from index 9,
 * /attributeValueSort, onwards. An address inserted before it shifts both.
 */
const pages = ['/category', '/addAndEditCategory?type=EDIT&id=c1', '/addAndEditCategory?type=ADD', '/sortCategory', '/parentCategory',
 '/methodManager', '/methodDetail', '/methodDetail?propertyId=pr-none', '/feedManager', '/attributeValueSort', '/attribute_attachment',
 '/kitGroup', '/kitGroupSort', '/addKitGroupProducts', '/productSearch', '/settingTiktokCategoryAttributes', '/adduseRules', '/addPurchaseRestrictionRule'];
for (const who of ['clerk', 'headquarters'] as const)
test(who, async ({ page }) => {
  test.setTimeout(200000);
  page.setDefaultTimeout(8000);
  page.on('pageerror', (e) => console.log(who, page.url(), 'PAGEERROR', e.message));
  await signIn(page, who);
  for (const [at, address] of pages.entries()) {
    await page.goto(address);
    await page.waitForTimeout(1800);
    await page.screenshot({ path: `/tmp/l14-2s/${who}-${String(at).padStart(2, '0')}.png`, scale: 'css' });
    const text = (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, 200);
    console.log(who, address, '=>', page.url().replace(/.*:\d+/, ''), text);
    const save = page.getByRole('button', { name: /^(保存|确定|确认)$/ });
    if (at >= 9 && (await save.count())) {
      // A save button that cannot be clicked within 2 seconds is noted and the tour goes on to the
      // next address.
      await save.last().click({timeout: 2000}).catch(() => console.log('  no click'));
      await page.waitForTimeout(500);
      console.log('   after save:', page.url().replace(/.*:\d+/, ''), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, 160));
    }
  }
});
