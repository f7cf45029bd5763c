/*
 * Probes the method, category and picture pages for lost answers and for changes a colleague makes
 * meanwhile, logging snapshots rather than asserting. Signing in is left to the tests, as their
 * start addresses differ. The tests lean on entries made earlier in the same test, so a creation
 * that fails shows up later as a button that cannot be found.
 */
import { test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { colleague, signIn, weather } from './people';
import { picture } from './picture';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, '').slice(0, 80), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
/**
 * Starts from a freshly loaded list each time and prints the name field before filling it: text
 * found there is left over from an earlier round. The closing pause matters because the next call
 * navigates away at once, which could cut off the save request.
 */
const make = async (page: Page, name: string) => {
  await page.goto('/methodManager'); await button(page, '新增做法').click();
  console.log('fresh form holds', await page.getByLabel('做法名称', { exact: true }).inputValue());
  await page.getByLabel('做法名称', { exact: true }).fill(name);
  await page.getByLabel('属性值名称', { exact: true }).fill('微辣');
  await button(page, '保存').click(); await page.waitForTimeout(1000);
};
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); });
test('delete several', async ({ page }) => {
  await signIn(page, 'headquarters');
  // Each of the three faulty rounds below may remove an entry, and 甲 has to be left for the
  // colleague to delete.
  for (const name of ['甲', '乙', '丙', '丁']) await make(page, name);
  for (const fault of [{ answer: 'lost', done: true }, { answer: 'lost' }, { answer: 'empty', done: true }] as const) {
    await weather(page, { failing: [{ call: 'DELETE properties', times: 1, ...fault }] });
    await button(page, /^删除 /).last().click(); await agree(page, '删除'); await page.waitForTimeout(800); await say(page, JSON.stringify(fault), 300);
    // The notice does not have to appear, so the click gets one second and its failure is ignored.
    await button(page, '知道了').click({ timeout: 1000 }).catch(() => {});
  }
  const theirs = await colleague(page, 'headquarters', '/methodManager');
  await button(theirs, '删除 甲').click(); await agree(theirs, '删除'); await theirs.waitForTimeout(1000);
  // The page is not reloaded after the colleague's deletion, so its list may still offer 甲 for
  // ticking.
  await button(page, '批量').click(); await say(page, 'several', 300);
  await page.getByRole('checkbox').first().click(); await page.getByRole('checkbox').nth(1).click(); await say(page, 'ticked', 300);
  await button(page, /^删除/).last().click(); await say(page, 'asked', 300); await agree(page, '删除'); await say(page, 'one was gone', 400);
});
test('categories: draft is forgotten when saved or given up; changed by a colleague meanwhile', async ({ page }) => {
  await signIn(page, 'headquarters', '/category');
  // A locator is resolved anew at each use, so this one serves every category form opened below,
  // including the one after the reloads.
  const name = page.getByLabel('类别名称');
  for (const one of ['甲', '乙']) {
    await button(page, '创建类别').click(); await page.getByRole('radio', { name: /^一级类别/ }).click();
    await name.waitFor(); console.log('fresh holds', await name.inputValue());
    await name.fill(one); await page.waitForTimeout(500); await button(page, '保存').click(); await page.waitForTimeout(1200);
  }
  // 甲一 is typed and left unsaved across a reload, while the colleague then saves the same category
  // as 甲二. Reopening it therefore sets a possible draft against a newer saved name.
  await button(page, '编辑 甲').click(); await name.fill('甲一'); await page.waitForTimeout(600); await page.reload(); await page.waitForTimeout(1200);
  const theirs = await colleague(page, 'headquarters', '/category');
  await button(theirs, '编辑 甲').click(); await theirs.getByLabel('类别名称').fill('甲二'); await button(theirs, '保存').click(); await theirs.waitForTimeout(1000);
  // This second reload makes the list show the colleague's name, by which the edit button is then
  // found.
  await page.reload(); await page.waitForTimeout(1000); await button(page, '编辑 甲二').click(); await say(page, 'clash of draft', 500);
  // If 使用最新内容 cannot be chosen, the text of the dialog that is open is printed instead.
  await agree(page, '使用最新内容').catch(async () => console.log(await page.getByRole('alertdialog').innerText()));
  await say(page, 'then', 300);
});
test('a picture page that loses the picture', async ({ page }) => {
  await signIn(page, 'headquarters', '/attribute_attachment');
  await weather(page, { failing: [{ call: 'upload_images', times: 1, answer: 'lost' }] });
  for (let n = 0; n < 2; n += 1) {
    // The wait has to begin before the clicks that open the file chooser, or the event could pass
    // unnoticed. It is awaited only after them, since awaiting it here would block the clicks.
    const chooser = page.waitForEvent('filechooser');
    await button(page, '添加图片').click(); await page.getByRole('radio', { name: '从相册选择' }).click();
    await (await chooser).setFiles([{ name: 'a.png', mimeType: 'image/png', buffer: picture(40, 40, [34, 107, 243]) }]);
    await say(page, 'upload ' + n, 300);
  }
  // The page was opened directly by its address, so no earlier page is waiting for the picture.
  await button(page, '确定').click(); await say(page, 'confirmed without an opener', 200);
});
test('edit method faults', async ({ page }) => {
  await signIn(page, 'headquarters', '/methodManager');
  for (const fault of [{ answer: 'lost', done: true }, { answer: 'lost' }, { answer: 504, done: true }] as const) {
    await page.goto('/methodManager'); await button(page, '甜度').click(); await page.waitForTimeout(600);
    // Keeps the second to fourth decimals: 0.48372 gives 新837. The name changes between rounds
    // because a save from an earlier round may have gone through despite the fault.
    await button(page, '添加属性值').click(); await page.getByLabel('属性值名称', { exact: true }).last().fill(`新${Math.random().toString().slice(3, 6)}`);
    await weather(page, { failing: [{ call: 'PUT properties', times: 1, ...fault }] });
    await button(page, '保存').click(); await page.waitForTimeout(900); await say(page, JSON.stringify(fault), 300);
    // count() looks once, so the notice has to be up by now. If it is, it is dismissed and the
    // same form is saved a second time.
    if (await button(page, '知道了').count()) { await button(page, '知道了').click(); await button(page, '保存').click(); await say(page, 'again', 300); }
  }
  await page.goto('/methodManager'); await say(page, 'list', 300);
});
