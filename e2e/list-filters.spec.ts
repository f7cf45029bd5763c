import { expect, test } from '@playwright/test';
import { signIn, today } from './people';

test('a filter panel keeps its choices on the way through a choice page, and Escape closes it', async ({ page }) => {
  await signIn(page, 'manager', '/purchaseOrder');
  const filterButton = page.getByRole('button', { name: /^筛选/ });
  await filterButton.click();
  const state = page.getByRole('radio', { name: '待审核' });
  await state.click();
  await page.getByRole('button', { name: /^供应商/ }).click();
  await page.getByRole('checkbox', { name: /绿源/ }).click();
  await page.getByRole('button', { name: /^确定/ }).last().click();
  await expect(state).toBeChecked();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(state).toBeHidden();
  await expect(filterButton).toHaveAccessibleName(/2/);
  await filterButton.click();
  await expect(state).toBeChecked();
  const audited = page.getByRole('radio', { name: '已审核' });
  await audited.press('Space');
  await expect(audited).toBeChecked();
  await page.keyboard.press('Escape');
  await expect(state).toBeHidden();
  await expect(filterButton).toBeFocused();
  await expect(filterButton).toHaveAccessibleName(/2/);
  await expect(page).toHaveURL(/supplier_id_list/);
  await page.reload();
  await expect(filterButton).toHaveAccessibleName(/2/);
});

test('a filter that is too long for an address is there after a reload, too', async ({ page }) => {
  const supplier_id_list = Array.from({ length: 60 }, (_, at) => ({
    id: `12345678901234567${at + 10}`,
    name: '供应商',
  }));
  const wish = encodeURIComponent(JSON.stringify({ supplier_id_list }));
  await signIn(page, 'manager', `/purchaseOrder?wish=${wish}`);
  const filterButton = page.getByRole('button', { name: /筛选/ }).first();
  await expect(filterButton).toHaveAccessibleName(/1/);
  await expect(page).toHaveURL(/^.{20,100}$/);
  await page.reload();
  await expect(filterButton).toHaveAccessibleName(/1/);
});

test('the buttons of a filter panel have a shadow while there is more below', async ({ page }) => {
  await signIn(page, 'manager', '/purchaseOrder');
  await page.getByRole('button', { name: /^筛选/ }).click();
  const footer = page.getByRole('button', { name: '清空' }).locator('..');
  await expect(footer).not.toHaveCSS('box-shadow', 'none');
  await page.getByRole('button', { name: /^收货仓库/ }).scrollIntoViewIfNeeded();
  await expect(footer).toHaveCSS('box-shadow', 'none');
});

test('the cleared filter of requisitions finds those of today', async ({ page }) => {
  await signIn(page, 'manager', '/productOrder');
  await page.getByRole('button', { name: /^筛选/ }).click();
  await page.getByRole('button', { name: '清空' }).click();
  const request = page.waitForRequest(/date_min/);
  await page.getByRole('button', { name: '确定' }).click();
  expect(new URL((await request).url()).searchParams.get('date_min')).toBe(`${today()} 00:00:00`);
});

test('in a low window, or above a keyboard, the buttons of a panel and of the cart stay in sight', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 480 });
  await signIn(page, 'manager', '/productOrder');
  await page.getByRole('button', { name: /^筛选/ }).click();
  await expect(page.getByRole('button', { name: '清空' })).toBeInViewport({ ratio: 1 });
  await page.goto('/addProductOrder');
  await page.getByRole('button', { name: '增加小白菜' }).click();
  await page.getByRole('button', { name: '已选 1 种商品' }).click();
  await expect(page.getByRole('dialog').getByRole('button', { name: '去下单' })).toBeInViewport({ ratio: 1 });
});
