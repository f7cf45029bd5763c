import { test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { signIn, weather } from './people';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, '').slice(0, 80), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); });
test('many values', async ({ page }) => {
  await signIn(page, 'headquarters', '/methodDetail');
  await page.getByLabel('做法名称', { exact: true }).fill('口味');
  for (let n = 0; n < 8; n += 1) {
    if (n) await button(page, '添加属性值').click();
    const names = page.getByLabel('属性值名称', { exact: true });
    await names.last().pressSequentially(`味${n}`, { delay: 30 });
    console.log(n, 'fields in sight', await names.count(), await names.last().inputValue());
  }
  await page.screenshot({ path: '/tmp/l14-2s/many.png', scale: 'css' });
  await button(page, '删除').nth(2).click();
  await say(page, 'third deleted', 900);
  await button(page, '排序').click(); await page.waitForTimeout(800);
  await button(page, '味7置顶').click(); await button(page, '返回').click(); await page.waitForTimeout(500);
  await page.screenshot({ path: '/tmp/l14-2s/many2.png', scale: 'css' });
  await button(page, '保存').click(); await say(page, 'saved', 300);
  await page.goto('/methodManager'); await say(page, 'list', 300);
  await button(page, '口味').click(); await say(page, 'opened', 700);
  await page.screenshot({ path: '/tmp/l14-2s/many3.png', scale: 'css' });
});
test('a kit of a store', async ({ page }) => {
  await signIn(page, 'manager', '/createLocationKit'); await say(page, 'form', 300);
  await page.getByLabel('套餐名称').fill('早餐');
  await button(page, /套餐分组/).click(); await page.waitForTimeout(800);
  await page.getByLabel('分组名称').fill('主食');
  await button(page, '添加商品').click(); await say(page, 'picker', 400);
  await page.screenshot({ path: '/tmp/l14-2s/store-picker.png', scale: 'css' });
  await page.getByRole('tab').nth(1).click(); await say(page, 'second category', 400);
  await page.getByRole('searchbox').fill('吐司'); await say(page, 'search', 300);
  await page.goBack(); await say(page, 'back', 400);
});
test('attributes outlive a reload', async ({ page }) => {
  await signIn(page, 'headquarters', '/createProduct?productId=v12');
  await button(page, /销售渠道/).click();
  await page.getByRole('checkbox', { name: '抖音外卖' }).click();
  await button(page, /^确定/).click();
  await button(page, /抖音外卖类目/).click();
  await page.getByRole('radio', { name: '套餐团购' }).click();
  await button(page, '确认').click();
  await button(page, /类目属性/).click();
  await page.getByLabel('有效天数').fill('30');
  await page.waitForTimeout(600); await page.reload(); await page.waitForTimeout(1500);
  await button(page, /类目属性/).click(); await say(page, 'again', 100);
  console.log('days', await page.getByLabel('有效天数').inputValue());
  await button(page, /菜品/).last().click(); await page.waitForTimeout(800);
  await page.getByLabel('分组名称').fill('主食');
  await page.waitForTimeout(600); await page.reload(); await page.waitForTimeout(1500);
  await button(page, /类目属性/).click(); await page.waitForTimeout(800);
  await button(page, /菜品/).last().click(); await page.waitForTimeout(800);
  console.log('group', await page.getByLabel('分组名称').inputValue());
  await page.goBack(); await agree(page); await page.waitForTimeout(500);
  await page.getByRole('switch', { name: '限制购买' }).click();
  await button(page, /限购规则/).click(); await say(page, 'limit', 300);
  await page.goBack(); await say(page, 'limit back', 900);
  await page.screenshot({ path: '/tmp/l14-2s/tiktok.png', scale: 'css' });
});
test('the library with 5,000 products', async ({ page }) => {
  await signIn(page, 'headquarters'); await weather(page, { products: 5000 });
  await page.goto('/createKit?productId=k2'); await button(page, /套餐分组/).click(); await page.waitForTimeout(800);
  const before = Date.now(); await button(page, '添加商品').last().click(); await page.getByRole('searchbox').waitFor();
  await page.getByRole('checkbox').first().waitFor().catch(() => {}); console.log('open ms', Date.now() - before);
  const typed = Date.now(); await page.getByRole('searchbox').fill('吐司'); await page.getByRole('checkbox', { name: '全麦吐司' }).waitFor(); console.log('search ms', Date.now() - typed);
});
