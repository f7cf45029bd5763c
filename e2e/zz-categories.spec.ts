/*
 * Drives the category pages as headquarters and prints what they show after each step. Nothing is
 * asserted, so a test fails when an action throws, for example on a timeout, and the printed text
 * has to be read by a person. The hook signs in and opens /category; from there tests inject a
 * failing call, bring in a second signed-in page as a colleague, or reload halfway through a form.
 * The order within a test matters: a fault has to be in place before the click that sends the
 * request, and a colleague has to act while the first page still holds its older state.
 */
import { test, type Page } from '@playwright/test';
import { agree, button, choose } from './hands';
import { colleague, signIn, weather } from './people';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, ''), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
// The pageerror listener is attached before signing in, so errors from the first load are printed
// too; they do not fail the test. The fixed pauses add up, hence two minutes for the test against
// 8 seconds for a single action.
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); await signIn(page, 'headquarters', '/category'); });
/**
 * Stops short of saving, so that a caller can set a fault between filling the form and clicking
 * 保存.
 */
const make = async (page: Page, name: string) => {
  await button(page, '创建类别').click();
  await page.getByRole('radio', { name: /^一级类别/ }).click();
  await page.getByLabel('类别名称').fill(name);
};
// The fault is written into the title because Playwright rejects two tests with the same title in
// a file.
for (const fault of [{ answer: 'lost', done: true }, { answer: 'lost' }, { answer: 'empty', done: true }, { answer: 'empty' }, { answer: 504, done: true }] as const)
test(`new category ${JSON.stringify(fault)}`, async ({ page }) => {
  await make(page, '菌菇');
  await weather(page, { failing: [{ call: 'POST product_types.json', times: 1, ...fault }] });
  await button(page, '保存').click();
  await page.waitForTimeout(1500);
  await say(page, JSON.stringify(fault), 900);
  // count() does not wait, so the button must already be there: the 1500 ms pause plus the 900 ms
  // in say give it about 2.4 seconds. Without it the second save is skipped.
  const see = button(page, '我知道了');
  if (await see.count()) { await see.click(); await button(page, '保存').click(); await say(page, 'second'); }
  // Loading the list afresh shows how many 菌菇 entries came of one or two saves, independent of
  // what the form still displayed.
  await page.goto('/category'); await say(page, 'list', 600);
});
for (const fault of [{ answer: 'lost', done: true }, { answer: 'lost' }, { answer: 'empty', done: true }] as const)
test(`edit category ${JSON.stringify(fault)}`, async ({ page }) => {
  await button(page, '编辑 现制饮品').click();
  await page.getByLabel('类别名称').fill('现制茶饮');
  await weather(page, { failing: [{ call: 'PUT product_types/', times: 1, ...fault }] });
  await button(page, '保存').click();
  await page.waitForTimeout(1500);
  await say(page, JSON.stringify(fault), 900);
});
test('a colleague deletes it meanwhile', async ({ page }) => {
  // The category has to be saved before the colleague opens the page, because the colleague finds
  // it by this name.
  await make(page, '菌菇'); await button(page, '保存').click(); await page.waitForTimeout(1500);
  await button(page, '编辑 菌菇').click();
  await page.getByLabel('类别名称').fill('蘑菇');
  const theirs = await colleague(page, 'headquarters', '/category');
  await button(theirs, '编辑 菌菇').click();
  await button(theirs, '删除').click(); await agree(theirs, '删除'); await say(theirs, 'theirs', 200);
  // Both actions come from a form opened before the deletion. The delete needs that form to be
  // still open after the save; otherwise its click times out and the test fails.
  await button(page, '保存').click(); await say(page, 'mine', 900);
  await button(page, '删除').click(); await agree(page, '删除'); await say(page, 'mine delete', 900);
});
test('parent is deleted while a child is made', async ({ page }) => {
  await make(page, '菌菇'); await button(page, '保存').click(); await page.waitForTimeout(1500);
  await button(page, '创建类别').click();
  await page.getByRole('radio', { name: /^二级类别/ }).click();
  await page.getByLabel('类别名称').fill('金针菇');
  // Chosen while 菌菇 still exists, so the later save carries a parent that the colleague has
  // removed in between.
  await choose(page, /上级类别/, /^菌菇/);
  const theirs = await colleague(page, 'headquarters', '/category');
  await button(theirs, '编辑 菌菇').click();
  await button(theirs, '删除').click(); await agree(theirs, '删除'); await say(theirs, 'theirs', 200);
  await button(page, '保存').click(); await say(page, 'mine', 900);
  // A failure to choose is printed rather than thrown, so the last snapshot is taken either way.
  await choose(page, /上级类别/, /蔬菜/).catch((e) => console.log('cannot choose', e.message.slice(0, 200)));
  await say(page, 'chosen', 900);
});
test('reload and back', async ({ page }) => {
  await button(page, '编辑 现制饮品').click();
  await page.getByLabel('类别名称').fill('现制茶饮');
  await page.waitForTimeout(600);
  await page.reload(); await say(page, 'reload');
  await button(page, '编辑 现制饮品').click(); await say(page, 'opened again');
  // Tells which name the form holds after the reload: 现制茶饮 if the unsaved text was kept, 现制饮品 if
  // it was dropped.
  console.log('name', await page.getByLabel('类别名称').inputValue());
  await page.goBack(); await say(page, 'back');
  // Tries the default answer, then the one labelled 放弃; "no dialog" is printed when both attempts
  // fail.
  await agree(page).catch(() => agree(page, '放弃')).catch(() => console.log('no dialog'));
  await say(page, 'given up');
  await button(page, '排序').click(); await page.waitForTimeout(500); await page.reload(); await say(page, 'sort reload');
});
test('sorting while a colleague adds and deletes', async ({ page }) => {
  // This sort page is opened before the colleague adds 菌菇, so the first move is made from a list
  // loaded without it. Further down the case is reversed: the page is reopened with 菌菇 and the
  // colleague deletes it before the next move.
  await button(page, '排序').click();
  const theirs = await colleague(page, 'headquarters', '/category');
  await make(theirs, '菌菇'); await button(theirs, '保存').click(); await theirs.waitForTimeout(1500);
  await button(page, '套餐置顶').click(); await say(page, 'moved');
  await button(page, '返回').click(); await say(page, 'list', 600);
  await button(page, '排序').click(); await page.waitForTimeout(800);
  await button(theirs, '编辑 菌菇').click(); await button(theirs, '删除').click(); await agree(theirs, '删除'); await theirs.waitForTimeout(1000);
  await button(page, '现制饮品置顶').click(); await say(page, 'refused?', 600);
  await weather(page, { failing: [{ call: 'reorder', times: 1, answer: 'lost', done: true }] });
  // Two snapshots about three seconds apart show whether the page corrects itself without another
  // click.
  await button(page, '日用百货置顶').click(); await say(page, 'lost', 600); await page.waitForTimeout(2000); await say(page, 'lost later', 600);
});
test('english, long names', async ({ page }) => {
  // localStorage belongs to the origin, so it can be written once the hook has opened a page of
  // the app. The goto that follows loads the app with the new language.
  await page.evaluate(() => localStorage.setItem('systemLanguage', 'en'));
  await page.goto('/category'); await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/l14-2s/en-category.png', scale: 'css' });
  await page.goto('/addAndEditCategory?type=ADD&parentName=yes'); await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/l14-2s/en-category-new.png', scale: 'css' });
  await page.goto('/methodDetail'); await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/l14-2s/en-method.png', scale: 'css' });
  await page.goto('/kitGroup'); await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/l14-2s/en-kit.png', scale: 'css' });
  await page.goto('/settingTiktokCategoryAttributes'); await page.waitForTimeout(1500);
  await page.screenshot({ path: '/tmp/l14-2s/en-tiktok.png', scale: 'css' });
});
