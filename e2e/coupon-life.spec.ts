// A coupon's whole life: written, given to a member, used at the counter, counted.
import { expect, test } from '@playwright/test';
import { agree, button, dialog } from './hands';
import { colleague, signIn } from './people';

test('a template of the headquarters takes its money off a bill in a store', async ({ page }) => {
  await signIn(page, 'headquarters', '/discountMain');
  await button(page, '新增券模板').click();
  await page.getByRole('button', { name: '立减券' }).last().click();
  await page.getByRole('textbox', { name: /券名称|名称/ }).fill('新年立减8元');
  await page.getByRole('textbox', { name: /金额/ }).first().fill('8');
  await button(page, '保存').click();
  await expect(button(page, '新年立减8元')).toBeVisible();

  await page.goto('/memberManage');
  await button(page, '手机号').click();
  await dialog(page).getByRole('textbox').fill('13900000003');
  await agree(page, '查询');
  await button(page, '赠送优惠券').click();
  await page.getByRole('checkbox', { name: '新年立减8元' }).click();
  await button(page, '赠送优惠券').click();
  await button(page, '确认赠送').click();
  await expect(button(page, '赠送优惠券')).toBeVisible();

  const till = await colleague(page, 'manager', '/orderForCustomer');
  await till.getByRole('button', { name: /^增加/ }).first().click();
  await button(till, /选择客户/).click();
  await dialog(till).getByRole('textbox').fill('13900000003');
  await agree(till, '搜索');
  await button(till, /结算|下一步/).click();
  await till
    .getByRole('button', { name: /优惠券/ })
    .first()
    .click();
  await till.getByRole('checkbox', { name: '新年立减8元' }).click();
  await till.getByRole('button', { name: /^确定/ }).last().click();
  await expect(till.getByText('8.00').first()).toBeVisible();

  await page.goto('/discountAnalyze');
  await expect(page.getByText('发放数量')).toBeVisible();
});
