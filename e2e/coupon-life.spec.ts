// A coupon's whole life: written, given to a member, used at the counter, counted.
import { expect, test } from '@playwright/test';
import { agree, button, dialog } from './actions';
import { colleague, signIn } from './people';

test('a template of the headquarters takes its money off a bill in a store @main', async ({ page }) => {
  await signIn(page, 'headquarters', '/discountMain');
  await button(page, '新增券模板').click();
  await page.getByRole('radio', { name: '立减券' }).click();
  await page.getByLabel('券名称').fill('新年立减8元');
  await page.getByLabel('优惠金额').fill('8');
  await page.getByRole('checkbox', { name: '到店消费' }).click();
  await button(page, '保存').click();
  await expect(button(page, /新年立减8元/)).toBeVisible();

  await page.goto('/memberManage');
  await page.getByText('手机号').click();
  await dialog(page).getByRole('textbox').fill('13900000003');
  await agree(page, '查询');
  await page.getByText('赠送优惠券').click();
  await page.getByText('新年立减8元').click();
  await button(page, '赠送优惠券').click();
  await button(page, '确认赠送').click();
  await expect(page.getByText('赠送成功')).toBeVisible();

  const till = await colleague(page, 'manager', '/orderForCustomer');
  await button(till, '选择客户').click();
  await dialog(till).getByRole('textbox').fill('13900000003');
  await agree(till, '查询');
  await button(till, /增加.*有机上海青/).click({ clickCount: 2 });
  await button(till, '下一步').click();
  await button(till, '结账').click();
  await button(till, /优惠券.*1 张可用/).click(); // the others ask for a higher bill
  await till.getByText('新年立减8元').click();
  await button(till, '确定').click();
  await expect(till.getByText('￥3.40')).toBeVisible();
  await till.getByText('现金').click();
  await button(till, '收款').click();
  await button(till, '确认收款').click();
  await expect(till.getByText('支付成功')).toBeVisible();

  await page.goto('/discountAnalyze');
  for (const figure of [/核销金额\s*8.00/, /拉动金额\s*3.40/, /核销率\s*100%/])
    await expect(page.locator('body')).toContainText(figure);
  await button(page, '筛选').click();
  await page.getByText('核销日期', { exact: true }).first().click();
  await button(page, '清空').click(); // which days count stays as it is
  await button(page, '确定').click();
  await expect(page.getByText('按核销日期统计').first()).toBeVisible();
  await expect(button(page, '筛选')).toBeVisible(); // without a mark that something is left out
});
