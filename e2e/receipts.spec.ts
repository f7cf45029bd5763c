// Receipts of orders, on the paper of the emulated printers.
import { expect, type Page, test } from '@playwright/test';
import { button, toAddress } from './actions';
import { signIn } from './people';

async function addPrinter(page: Page, paper: string): Promise<void> {
  await button(page, '添加打印机').click();
  await page.getByRole('radio', { name: '模拟打印机' }).click();
  await page.getByText(`${paper} 小票`).click();
  await page.getByLabel('名称').fill(`前台 ${paper}`);
  await page.getByText('请选择').click();
  await page.getByRole('radio', { name: '小票' }).click();
  if (paper === '80 mm') {
    await page.getByText('58mm').click();
    await page.getByRole('radio', { name: '80mm' }).click();
  }
  await button(page, '保存').click();
  await expect(page.getByText(`前台 ${paper}`)).toBeVisible();
}
const receipts = (page: Page) => page.getByRole('img', { name: /鲜禾里/ });

test('a pay-by-code order comes out of every receipt printer; again, it says so @main', async ({ page }) => {
  await signIn(page, 'manager', '/hardwareList');
  await addPrinter(page, '58 mm');
  await addPrinter(page, '80 mm');
  await page.route(/\/billPrint-/, (route) => route.abort()); // a newer release may take it away before the first one
  await toAddress(page, '/orderAdmin?type=scanOrder');
  const order = button(page, /^XS/).first();
  const number = /XS\d+/.exec(await order.innerText())?.[0] ?? '';
  await order.click();
  await button(page, '打印小票').click();
  await expect(page.getByText('已发送到打印机')).toBeVisible();
  await toAddress(page, '/developmentPrints');
  await expect(receipts(page)).toHaveCount(2);
  for (const paper of await receipts(page).all())
    await expect(paper).toHaveAccessibleName(new RegExp(`${number}.*实付 +128.50.*储值余额 +421.50`, 's')); // a member's
  await toAddress(page, '/orderAdmin?type=scanOrder');
  await button(page, number).click();
  await button(page, '打印小票').click();
  await toAddress(page, '/developmentPrints');
  await expect(receipts(page)).toHaveCount(4);
  await expect(page.getByRole('img', { name: /重新打印的票据/ })).toHaveCount(2);
});

test('a second tab has no printers, and says so', async ({ page, context }) => {
  await signIn(page, 'manager', '/hardwareList');
  await addPrinter(page, '58 mm');
  const secondTab = await context.newPage();
  await secondTab.goto('/orderAdmin?type=scanOrder');
  await button(secondTab, /^XS/).first().click();
  await button(secondTab, '打印小票').click();
  await expect(secondTab.getByText('本机数据正在另一个标签页中使用')).toBeVisible();
});
