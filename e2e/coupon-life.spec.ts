// A coupon's whole life: written, given to a member, used at the counter, counted.
import { expect, type Page, test } from '@playwright/test';
import { agree, button, dialog } from './hands';
import { colleague, signIn } from './people';

const tile = (page: Page, name: string) => page.getByText(name, { exact: true }).locator('../..');

test('a template of the headquarters takes its money off a bill in a store', async ({ page }) => {
  await signIn(page, 'headquarters', '/discountMain');
  await button(page, '新增券模板').click();
  await page.getByRole('dialog').getByText('立减券').click();
  await page.getByLabel('券名称').fill('新年立减8元');
  await page.getByLabel('优惠金额').fill('8');
  await button(page, '保存').click();
  await expect(button(page, '新年立减8元')).toBeVisible();

  await page.goto('/memberManage');
  await button(page, '手机号').click();
  await dialog(page).getByRole('textbox').fill('13900000005');
  await agree(page, '查询');
  await button(page, '赠送优惠券').click();
  await page.getByRole('checkbox', { name: '新年立减8元' }).click();
  await button(page, '赠送优惠券').click();
  await button(page, '确认赠送').click();
  await expect(page.getByText('赠送成功')).toBeVisible();

  const till = await colleague(page, 'manager', '/orderForCustomer');
  await button(till, '选择客户').click();
  await dialog(till).getByRole('textbox').fill('13900000005');
  await agree(till, '搜索');
  for (let bag = 0; bag < 3; bag++) await button(till, /增加.*有机上海青/).click();
  await button(till, '下一步').click();
  await button(till, '结账').click();
  await expect(till.getByText('17.10')).toBeVisible();
  await till.getByRole('group', { name: '账单明细' }).getByRole('button').click();
  await till.getByRole('checkbox', { name: '新年立减8元' }).click();
  await button(till, '确定').click();
  await expect(till.getByText('9.10')).toBeVisible();
  await till.getByRole('radio', { name: /余额支付/ }).click();
  await button(till, '收款').click();
  await expect(till.getByText('支付成功')).toBeVisible();

  await page.goto('/discountAnalyze');
  await expect(tile(page, '核销数量')).toContainText('1');
  await expect(tile(page, '核销金额')).toContainText('8.00');
  await expect(tile(page, '拉动金额')).toContainText('9.10');
});
