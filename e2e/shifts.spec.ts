import { expect, type Page, test } from '@playwright/test';
import { button, chooseDays } from './actions';
import { signIn, scenario } from './people';

async function openReport(page: Page, report: string) {
  await signIn(page, 'headquarters');
  await page.getByRole('tab', { name: '报表' }).click();
  await button(page, report).click();
}

test('a shift opens when it has been handed over, and holds what its card says @main', async ({ page }) => {
  await page.route('**/receipt_statistics/handover.json*', async (route) => {
    const response = await route.fetch();
    const { data } = (await response.json()) as { data: { handover_is: boolean }[] };
    // One of them runs, whatever the time is.
    await route.fulfill({
      json: { data: data.map((shift, at) => ({ ...shift, handover_is: at > 0 && shift.handover_is })) },
    });
  });
  await openReport(page, '交班统计');
  await chooseDays(page, '昨日');
  const shifts = page.getByRole('button', { name: /班次号/ });
  await shifts.first().click();
  await expect(page.getByText('该班次暂未交班，暂不支持查看数据')).toBeVisible();
  const [, money = ''] = /店\s*([\d,]+\.\d\d)/.exec(await shifts.nth(1).innerText()) ?? [];
  expect(money).not.toBe('');
  await shifts.nth(1).click();
  await expect(page.getByText('初始备用金')).toBeVisible();
  await page.getByRole('tab', { name: '收款' }).click();
  await expect(page.getByRole('radio', { name: '全部' })).toContainText(money);
  await page.getByRole('radio', { name: '微信支付' }).click();
  await expect(page.getByText('业务构成（微信支付）')).toBeVisible();
});

test('operations of chosen cashiers: a button takes one away, the others are looked at by kind', async ({ page }) => {
  // A server that doesn't heed the choice: the first page holds nobody who was chosen.
  await page.route('**/pos_sensitive_operates.json*', async (route) => {
    const url = new URL(route.request().url());
    const offset = Number(url.searchParams.get('offset'));
    const operation = { operated_at: '2026-03-01 09:00:00', pos_staff_id: 'c0', pos_staff_name: '别人' };
    if (!offset) return route.fulfill({ json: { data: Array.from({ length: 20 }, () => operation) } });
    url.searchParams.set('offset', String(offset - 20));
    return route.continue({ url: url.href });
  });
  await openReport(page, '敏感操作统计');
  await chooseDays(page, '昨日');
  const tile = button(page, /^订单优惠次数/);
  await expect(tile).toBeVisible();
  const oldText = await tile.innerText();
  await button(page, /^筛选/).click();
  await page.getByRole('checkbox', { name: '选择收银员' }).click();
  for (const name of ['林佳宁', '林小满']) await page.getByRole('checkbox', { name }).click();
  await button(page, /^确定/).click();
  await page.getByRole('checkbox', { name: '林佳宁' }).click();
  await expect(page.getByRole('checkbox', { name: '林佳宁' })).toBeHidden();
  await button(page, '确定').click();
  await expect(tile).not.toHaveText(oldText, { useInnerText: true });
  await tile.click();
  await expect(page.getByText('林小满').first()).toBeVisible();
  await expect(page.getByText(/林佳宁|别人/)).toHaveCount(0);
  await page.getByRole('tab', { name: '打开钱箱' }).click();
  await expect(page.getByText('涉及金额')).toBeHidden();
});

test('figures of former days open nothing while those of the new ones are on their way', async ({ page }) => {
  await openReport(page, '收银员统计');
  await chooseDays(page, '昨日');
  const row = button(page, /^[沈林]../).first();
  await expect(row).toBeVisible();
  const name = await row.innerText();
  await scenario(page, { delay: 3000 });
  await chooseDays(page, '近 7 天');
  await page.getByText(name, { exact: true }).click();
  await scenario(page, { delay: 0 });
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await expect(page.getByRole('heading', { name: '收银员统计' })).toBeVisible();
  await row.click();
  await expect(page.getByText('支付方式')).toBeVisible();
});
