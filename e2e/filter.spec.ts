import { expect, test } from '@playwright/test';

test('a filter panel keeps its choices on the way through a choice page, and Escape closes it', async ({ page }) => {
  await page.goto('/purchaseOrder');
  const open = page.getByRole('button', { name: /^筛选/ });
  await open.click();
  const state = page.getByRole('radio', { name: '待审核' });
  await state.click();
  await page.getByRole('button', { name: /供应商/ }).click();
  await page.getByRole('checkbox').first().click();
  await page.getByRole('button', { name: /^确定/ }).last().click();
  await expect(state).toBeChecked();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(state).toBeHidden();
  await expect(open).toHaveAccessibleName(/2/);
  await open.click();
  await expect(state).toBeChecked();
  await page.keyboard.press('Escape');
  await expect(state).toBeHidden();
  await expect(open).toHaveAccessibleName(/2/);
});
