import { expect, test } from '@playwright/test';
import { button } from './actions';
import { colleague, signIn, scenario } from './people';

test('each tab keeps its own settings; stores are chosen, hours follow their switch, prices lose no decimals @main', async ({
  page,
}) => {
  await signIn(page, 'headquarters', '/supplySettings');
  const toggle = (name: string) => page.getByRole('switch', { name }).click();
  await page.getByRole('tab', { name: '配送管理' }).click();
  await toggle('指定门店只能按模板要货');
  await button(page, /^按模板要货的门店/).click();
  await page.getByRole('checkbox', { name: /文三路/ }).click();
  await button(page, /^确定/).click();
  await expect(button(page, /^按模板要货的门店/)).toContainText('1 家');
  await toggle('直调申请通过后自动入库');
  await page.getByLabel('自动入库时间').fill('12');
  await button(page, '保存').click();
  await expect(page.getByText('保存成功')).toBeVisible();

  await page.getByRole('tab', { name: '采购管理' }).click();
  await button(page, /^只可选择主供应商的物品/).click();
  await page.getByRole('checkbox', { name: '收货单' }).click();
  await button(page, '确定').click();
  await page.getByLabel('价格小数位数').fill('1');
  await button(page, '保存').click();
  await expect(page.getByText('只能增加')).toBeVisible();
  await page.getByLabel('价格小数位数').fill('4');
  await button(page, '保存').click();
  await expect(page.getByText('保存成功')).toBeVisible();

  await page.goto('/distributionSettings');
  await expect(button(page, /^按模板要货的门店/)).toContainText('1 家');
  await expect(page.getByLabel('自动入库时间')).toHaveValue('12');
  await page.goto('/procurementSettings');
  await expect(page.getByLabel('价格小数位数')).toHaveValue('4');
  await expect(button(page, /^只可选择主供应商的物品/)).toContainText('收货单');
});

test('two people on the master data keep what each has set, also when an answer is lost', async ({ page }) => {
  test.setTimeout(120_000);
  const rounding = page.getByRole('switch', { name: '配送价取整' });
  await signIn(page, 'headquarters', '/basicFile');
  await expect(rounding).toBeVisible();
  const theirPage = await colleague(page, 'headquarters', '/basicFile');
  await theirPage.getByRole('switch', { name: '门店可编辑成本卡' }).click();
  await button(theirPage, '保存').click();
  await expect(theirPage.getByText('保存成功')).toBeVisible();
  await rounding.click();
  await scenario(page, {
    faults: [{ pathWords: 'POST archives_setting', times: 1, response: 'lost', isCarriedOut: true }],
  });
  await button(page, '保存').click();
  await expect(page.getByText('保存成功')).toBeVisible();
  await page.reload();
  await expect(rounding).toBeChecked();
  await expect(page.getByRole('switch', { name: '门店可编辑成本卡' })).toBeChecked();
});

test('two people who add stores to one setting keep both, also when an answer says nothing', async ({ page }) => {
  test.setTimeout(120_000);
  const row = /^按模板要货的门店/;
  await signIn(page, 'headquarters', '/distributionSettings');
  await page.getByRole('switch', { name: '指定门店只能按模板要货' }).click();
  await button(page, '保存').click();
  await expect(page.getByText('保存成功')).toBeVisible();
  const theirPage = await colleague(page, 'headquarters', '/distributionSettings');
  for (const [eachPage, store] of [
    [page, /文三路/],
    [theirPage, /滨江/],
  ] as const) {
    await button(eachPage, row).click();
    await eachPage.getByRole('checkbox', { name: store }).click();
    await button(eachPage, /^确定/).click();
  }
  await scenario(page, {
    faults: [{ pathWords: 'POST purchase_auto', times: 1, response: 'empty', isCarriedOut: true }],
  });
  for (const eachPage of [theirPage, page]) {
    await button(eachPage, '保存').click();
    await expect(eachPage.getByText('保存成功')).toBeVisible();
  }
  await expect(button(page, row)).toContainText('2 家');
});
