/*
 * Follows detours through the method, topping, rule and kit pages: a refused back step, a linked
 * product, rules left empty, and the kit pages in English. The log and the screenshots are the
 * result, since nothing is asserted. The hook sets limits and error logging, and each test signs
 * in for itself at its own starting page. Steps continue from where the last one left the browser,
 * so a back step that lands elsewhere breaks what follows.
 */
import { test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { colleague, signIn, weather } from './people';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, '').slice(0, 80), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); });
test('back refused, then reload: the address', async ({ page }) => {
  await signIn(page, 'headquarters', '/methodManager');
  await button(page, '甜度').click(); await page.getByLabel('做法名称', { exact: true }).fill('甜');
  // 取消 declines to leave, so the edited form should stay. The 60 characters are enough here
  // because the address is what counts: the browser has already begun to go back when the question
  // appears.
  await page.goBack(); await agree(page, '取消'); await say(page, 'stays', 60);
  await page.waitForTimeout(500); await page.reload(); await say(page, 'reloaded', 120);
  // Shows where one more back step leads, which reveals whether the refused one left the history
  // in order.
  await page.goBack(); await say(page, 'back', 120); 
});
test('linked product', async ({ page }) => {
  await signIn(page, 'headquarters', '/feedDetail');
  await page.getByLabel('加料名称', { exact: true }).fill('小料'); await page.getByLabel('属性值名称', { exact: true }).fill('珍珠');
  await button(page, /^关联商品/).click(); await say(page, 'choice', 400);
  await page.getByRole('radio').first().click(); await button(page, '确定').click(); await say(page, 'linked', 400);
  await button(page, /^关联商品/).click(); await page.waitForTimeout(800);
  // Prints 1 if reopening the choice marks the product linked before, and 0 if the choice has been
  // forgotten.
  console.log('marked', await page.getByRole('radio', { checked: true }).count());
  await page.goBack(); await say(page, 'back', 300);
  await button(page, '清空 关联商品').click(); await say(page, 'emptied', 300);
  // A maximum of 0 would allow no choice at all, so the snapshot after saving shows how the form
  // answers it.
  await page.getByRole('switch', { name: '允许多选' }).click(); await page.getByLabel('最多选', { exact: true }).fill('0');
  await button(page, '保存').click(); await say(page, 'most 0', 400);
});
test('use rules', async ({ page }) => {
  await signIn(page, 'headquarters', '/settingTiktokCategoryAttributes'); 
  await button(page, /使用规则/).click(); await button(page, '添加规则').click();
  await page.getByLabel('规则标题').fill('标'.repeat(60)); await page.getByLabel('规则内容').fill('容'.repeat(600));
  // Lengths of 60 and 600 mean the fields took everything typed; smaller numbers are the limits
  // they apply.
  console.log((await page.getByLabel('规则标题').inputValue()).length, (await page.getByLabel('规则内容').inputValue()).length);
  await button(page, '添加规则').click(); await page.screenshot({ path: '/tmp/l14-2s/rules.png', scale: 'css' });
  // The second rule is still empty when this save is clicked. The question on going back is
  // optional, and its absence is logged.
  await button(page, '保存').click(); await say(page, 'second empty', 200); await page.goBack(); await agree(page).catch(() => console.log('no question')); await say(page, 'back', 100);
  await page.getByText('固定日期', { exact: true }).click(); await page.screenshot({ path: '/tmp/l14-2s/dates.png', scale: 'css' }); await say(page, 'dates', 300);
  // The two figures contradict each other on purpose: a suggestion of 4 diners against a maximum
  // of 2.
  for (const [one, value] of [['建议用餐人数', '4'], ['最多用餐人数', '2']] as const) await page.getByLabel(one).fill(value);
  await page.getByRole('checkbox', { name: '堂食' }).click(); await button(page, '保存').click(); await say(page, 'direct save', 900);
});
test('a careful person with another language', async ({ page }) => {
  // Written after signing in, when the page belongs to the app's origin; the goto below then loads
  // the kit in English.
  await signIn(page, 'headquarters'); await page.evaluate(() => localStorage.setItem('systemLanguage', 'en'));
  await page.goto('/createKit?productId=k2'); await page.waitForTimeout(1500); await page.getByRole('button', { name: /Kit groups/ }).last().click(); await page.waitForTimeout(900);
  await page.screenshot({ path: '/tmp/l14-2s/en-groups.png', scale: 'css' });
  // The back step returns from sorting to the groups, where the button for adding products is.
  await page.getByRole('button', { name: 'Sort', exact: true }).click(); await page.waitForTimeout(900); await page.screenshot({ path: '/tmp/l14-2s/en-groupsort.png', scale: 'css' }); await page.goBack(); await page.waitForTimeout(500);
  await page.getByRole('button', { name: 'Add products' }).first().click(); await page.waitForTimeout(1200); await page.screenshot({ path: '/tmp/l14-2s/en-picker.png', scale: 'css' });
  // The product is still looked up by its Chinese name, as that is data and not part of the
  // translated labels.
  await page.getByRole('button', { name: /现磨拿铁/ }).first().click(); await page.waitForTimeout(900); await page.screenshot({ path: '/tmp/l14-2s/en-variants.png', scale: 'css' });
});
