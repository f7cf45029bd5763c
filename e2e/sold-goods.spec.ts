import { expect, test } from '@playwright/test';
import { button, chooseDays, confirmChosen } from './actions';
import { signIn, scenario } from './people';

test('a category opens its products, a product its stores; another order comes from the server @main', async ({
  page,
}) => {
  await signIn(page, 'headquarters', '/analysis?type=PRODUCT_TYPE');
  await chooseDays(page, '昨日');
  await expect(page.getByRole('progressbar')).toHaveCount(0); // rows of other days open nothing
  await page.getByText('蔬菜水果', { exact: true }).click();
  await expect(page.getByRole('heading', { name: '蔬菜水果' })).toBeVisible();
  await page.getByText('菠菜', { exact: true }).click();
  await expect(page.getByText('鲜禾里·文三路旗舰店').last()).toBeVisible();
  await page.goBack();
  await page.goBack();
  const request = page.waitForRequest(/sales_analysis.*sort_order=TOTAL_COST_MONEY_DESC/);
  await button(page, '成本').click();
  expect((await request).url()).toContain('offset=0');
});

test('the menu leads to cost and margin; a view that fails says so and is asked for again', async ({ page }) => {
  await signIn(page, 'manager');
  await page.getByRole('tab', { name: '报表' }).click();
  await button(page, '商品成本毛利').click();
  await chooseDays(page, '昨日');
  await expect(page.getByText('菠菜', { exact: true })).toBeVisible();
  await scenario(page, { faults: ['product_cost'] });
  await page.getByRole('tab', { name: '仅套餐' }).click();
  await expect(page.getByRole('alert').filter({ hasText: '服务繁忙' })).toBeVisible();
  await scenario(page, { faults: [] });
  await page.getByText('重试').click();
  await expect(page.getByText('菠菜', { exact: true })).toBeHidden();
});

test('store staff choose among the stores whose figures they may see', async ({ page }) => {
  await signIn(page, 'manager', '/analysis');
  await page.getByText('鲜禾里·文三路旗舰店').filter({ visible: true }).click();
  await page.getByRole('checkbox', { name: /西溪湿地/ }).click();
  await expect(page.getByText('鲜禾里·滨江星光大道店')).toHaveCount(0);
  await confirmChosen(page, 1);
  await expect(page.getByText('鲜禾里·西溪湿地北门社区生活店').filter({ visible: true })).toBeVisible();
});

test('details that only a row knows lead to their report when their address is typed', async ({ page }) => {
  await signIn(page, 'headquarters');
  for (const [detail, report] of [
    ['viewLocationInfo', 'analysis'],
    ['payDetail', 'reconciliation'],
    ['casherDetails', 'cashierStatistics'],
    ['handoverDetails', 'handoverStatistics'],
    ['transferTrackDetail', 'transferTrack'],
  ]) {
    await page.goto(`/${detail}`);
    await expect(page).toHaveURL(new RegExp(`/${report}$`));
  }
});
