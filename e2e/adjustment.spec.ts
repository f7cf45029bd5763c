import { expect, type Page, test } from '@playwright/test';
import { button } from './actions';
import { signIn } from './people';
import { picture } from './picture';

const dialog = (page: Page) => page.getByRole('alertdialog');
const agree = (page: Page) => dialog(page).getByRole('button', { name: '确定', exact: true }).click();
const stockOf = async (page: Page, goods: string): Promise<number> =>
  Number(/库存 ([\d.]+)/.exec(await button(page, goods).innerText())?.[1]);

async function beginAdjustment(page: Page, reason: string): Promise<void> {
  await page.goto('/addAdjustmentOrder');
  await button(page, /调整原因/).click();
  await page.getByRole('radio', { name: reason }).click();
  await button(page, '下一步').click();
  await expect(button(page, '小白菜')).toBeVisible();
}

for (const [reason, direction] of [
  ['过期报废', -1],
  ['盘盈入库', 1],
] as const)
  test(`${reason} moves the stock by its reason, with its picture, until the audit is taken back @main`, async ({
    page,
  }) => {
    test.setTimeout(180_000);
    await signIn(page, 'manager', '/adjustOrder');
    await button(page, '新增').click();
    await button(page, '下一步').click();
    await expect(page.getByRole('alert')).toBeVisible(); // the reason says which way the stock goes
    await beginAdjustment(page, reason);
    const stock = await stockOf(page, '小白菜');
    await page.getByRole('button', { name: '增加小白菜' }).click();
    await button(page, '确定').click();
    await button(page, /上传附件/).click();
    const chooser = page.waitForEvent('filechooser');
    await button(page, '添加图片').click();
    await page.getByRole('radio', { name: '从相册选择' }).click();
    await (await chooser).setFiles([{ name: 'a.png', mimeType: 'image/png', buffer: picture(40, 40, [9, 9, 9]) }]);
    await expect(button(page, '图片 1')).toBeVisible();
    await button(page, '确定').click();
    await expect(button(page, /上传附件/)).toContainText('1');
    await button(page, '审核').click();
    await agree(page);
    await expect(page.getByRole('status')).toContainText('审核成功');
    await beginAdjustment(page, reason);
    expect(await stockOf(page, '小白菜')).toBeCloseTo(stock + direction);

    await page.goto('/adjustOrder');
    await button(page, /^TZ/).first().click();
    await expect(page.getByText(/^x\d/)).toBeVisible(); // to read, not to change
    await page.getByRole('link', { name: '查看 1 个附件' }).click();
    await expect(page.getByText('图片已上传')).toBeVisible();
    await expect(button(page, '添加图片')).toBeHidden();
    await button(page, '返回').click();
    await button(page, '反审核').click();
    await agree(page);
    await expect(page.getByRole('status')).toContainText('反审核成功');
    await beginAdjustment(page, reason);
    expect(await stockOf(page, '小白菜')).toBe(stock);
  });

test('a region chooses the store before its warehouse', async ({ page }) => {
  await signIn(page, 'region', '/addAdjustmentOrder');
  await button(page, /调整仓库/).click();
  await expect(page.getByRole('alert').filter({ hasText: '请选择门店' })).toBeVisible();
});
