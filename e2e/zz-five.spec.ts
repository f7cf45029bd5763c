/*
 * Exercises the kit form and its group editor on a new kit and on the kit k2, printing snapshots
 * for a person to read instead of asserting. The hook sets timeouts and error logging but does not
 * sign in, since the tests start at different addresses. Within a test, edits pass through two
 * stages: 保存 in the group editor leads back to the kit form, and a further 保存 there saves the kit.
 * Reloads and a colleague's deletion are placed between these stages.
 */
import { test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { colleague, signIn, weather } from './people';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, '').slice(0, 80), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); });
test('a new kit: groups outlive a reload', async ({ page }) => {
  await signIn(page, 'headquarters', '/createKit');
  await page.getByLabel('套餐名称').fill('早餐/组合 A');
  await button(page, /套餐分组/).click(); await page.waitForTimeout(600);
  await page.getByLabel('分组名称').fill('主食'); await page.waitForTimeout(600);
  await page.reload(); await page.waitForTimeout(1500);
  await button(page, /套餐分组/).click(); await page.waitForTimeout(800);
  // Prints 主食 if the group typed before the reload is still there, though neither the group nor
  // the kit had been saved.
  console.log('group', await page.getByLabel('分组名称').inputValue());
  await button(page, '添加商品').click(); await page.getByRole('tab', { name: '乳品烘焙' }).click();
  await page.getByRole('checkbox', { name: '原味酸奶' }).click(); await button(page, '确定').click();
  await button(page, '保存').click(); await page.waitForTimeout(600);
  // exact keeps the label from also matching longer labels that contain 售价.
  await page.getByLabel('售价', { exact: true }).fill('9.9');
  await weather(page, { failing: [{ call: 'POST products.json', times: 1, answer: 'lost', done: true }] });
  await button(page, /类别/).first().click(); await say(page, 'category', 200);
  // Both clicks may fail without ending the test, in which case the save below goes ahead with
  // whatever category the form holds.
  await page.getByRole('radio', { name: '套餐' }).first().click().catch(() => {}); await button(page, /^(确定|确认)$/).click({ timeout: 1500 }).catch(() => {});
  await button(page, '保存').click(); await say(page, 'saved', 500);
});
test('groups: types, limits and presets', async ({ page }) => {
  await signIn(page, 'headquarters', '/createKit?productId=k2');
  await button(page, /套餐分组/).click(); await page.waitForTimeout(600);
  const limit = page.getByLabel('必选数量');
  // Focus moves to another field after each value, so that whatever the limit field does on blur
  // has happened before its value and the alerts are printed.
  for (const odd of ['0', '', '9', '-1', '1.5']) { await limit.fill(odd); await page.getByLabel('分组名称').first().focus(); console.log('limit', odd, await limit.inputValue(), (await page.getByRole('alert').allInnerTexts()).join()); }
  await limit.fill('2');
  // all() takes the switches present at this moment without waiting, and each is looked up again
  // by position when clicked. If a toggle adds or removes a switch, later positions point at
  // different ones.
  for (const one of await page.getByRole('switch').all()) { await one.click(); await page.waitForTimeout(200); console.log((await one.getAttribute('aria-checked')), (await page.locator('body').innerText()).includes('不能超过')); }
  await button(page, /选择方式/).first().click(); await page.getByRole('radio', { name: '固定商品' }).click(); await say(page, 'fixed', 500);
  // The quantity 3 is entered while the group is set to 固定商品, so the snapshot after switching to
  // 任选商品不可重复 shows what becomes of it.
  await page.getByLabel('现磨拿铁 中杯 / 热', { exact: true }).fill('3');
  await button(page, /选择方式/).first().click(); await page.getByRole('radio', { name: '任选商品不可重复' }).click(); await say(page, 'chosen', 500);
  await button(page, '保存').click(); await say(page, 'refused', 500);
  await page.screenshot({ path: '/tmp/l14-2s/groups.png', scale: 'css' });
  // The spaces around the name show whether names are trimmed before being compared.
  await page.getByLabel('分组名称').nth(1).fill(' 饮品任选 '); await limit.fill('3'); await button(page, '保存').click(); await say(page, 'twice named', 900);
  await button(page, /^删除 全麦吐司/).click(); await page.getByLabel('分组名称').nth(1).fill('面包'); await button(page, '保存').click(); await say(page, 'empty group', 900);
});
test('kit: the sort page after a reload, and one deleted by a colleague', async ({ page }) => {
  await signIn(page, 'headquarters', '/createKit?productId=k2');
  await button(page, /套餐分组/).click(); await page.waitForTimeout(600);
  await page.getByLabel('分组名称').first().fill('饮品');
  await button(page, '排序').click(); await page.waitForTimeout(600); await button(page, '面包置顶').click(); await page.waitForTimeout(600);
  // Reloads while the sort page is open, after 面包 was moved to the top but before anything was
  // saved. The next two prints show whether the new order and the name 饮品 survived.
  await page.reload(); await page.waitForTimeout(1500); await button(page, /套餐分组/).click(); await say(page, 'after reload in sort', 300);
  console.log(await page.getByLabel('分组名称').first().inputValue());
  await button(page, '保存').click(); await page.waitForTimeout(500);
  const theirs = await colleague(page, 'headquarters', '/createKit?productId=k2');
  await button(theirs, '更多操作').click(); await theirs.getByRole('menuitem', { name: '删除' }).click(); await agree(theirs, '删除'); await say(theirs, 'theirs', 100);
  // Saves a kit the colleague has just deleted; 2000 characters leave room for a message placed
  // far down the page text.
  await button(page, '保存').click(); await say(page, 'mine', 2000);
});
