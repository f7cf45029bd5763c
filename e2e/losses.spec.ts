import { expect, type Page, test } from '@playwright/test';
import { agree, audit, button, find, menu, quantityField, stockOf } from './actions';
import { signIn } from './people';

/** What the store's usual warehouse holds of the goods, as an adjustment shows it. */
async function readStock(page: Page, goods: string): Promise<number> {
  await page.goto('/addAdjustmentOrder');
  await button(page, /调整原因/).click();
  await page.getByRole('radio').first().click();
  await button(page, '下一步').click();
  await find(page, goods);
  return stockOf(page, goods);
}

test('spoilt goods leave the stock, with a reason, until the audit is taken back @main', async ({ page }) => {
  await signIn(page);
  const stock = await readStock(page, '小白菜');
  await page.goto('/main');
  await page.goto('/productLossOrder');
  await button(page, '新增').click();
  await button(page, '下一步').click();
  await expect(page.getByRole('alert')).toContainText('报损原因');
  await button(page, /报损原因/).click();
  await expect(page.getByRole('radio', { name: '盘盈入库' })).toHaveCount(0);
  await page.getByRole('radio', { name: '过期报废' }).click();
  await button(page, '下一步').click();
  await quantityField(page, '小白菜').fill('1.333');
  await button(page, '确定').click();
  await expect(page.getByText('￥4.80').filter({ visible: true }).first()).toBeVisible();
  await audit(page);
  await expect(page.getByRole('status')).toContainText('审核成功');
  expect(await readStock(page, '小白菜')).toBeCloseTo(stock - 1.333);

  await page.goto('/productLossOrder');
  await button(page, /^BS/).first().click();
  await expect(page.getByText('1.333 千克')).toBeVisible(); // to read, not to change
  await menu(page, '反审核');
  await agree(page);
  await expect(page.getByRole('status')).toBeVisible();
  expect(await readStock(page, '小白菜')).toBe(stock);
});
