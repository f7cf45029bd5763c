import { expect, test } from '@playwright/test';
import { signIn } from './people';

test('a filter panel keeps its choices on the way through a choice page, and Escape closes it', async ({ page }) => {
  await signIn(page, 'manager', '/purchaseOrder');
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
  await expect(page).toHaveURL(/supplier_id_list/);
  await page.reload();
  await expect(open).toHaveAccessibleName(/2/);
});
