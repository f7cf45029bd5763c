/*
 * Tries the group editor of the kit k2 with reloads, back steps, odd quantities, a colleague's
 * save and a failing read, and logs the page text for a person to judge. The hook signs in and
 * opens the editor, so the tests begin there with nothing edited. Saving takes two clicks on
 * buttons of the same name: the first hands the groups to the kit form, the second sends the kit.
 */
import { test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { colleague, signIn, weather } from './people';
const say = async (page: Page, what: string, n = 420) => {
  await page.waitForTimeout(900);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, '').slice(0, 80), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, n));
};
/**
 * Waiting for the heading makes sure the groups are on screen before a test addresses them by
 * position.
 */
const groups = async (page: Page) => { await page.goto('/createKit?productId=k2'); await button(page, /套餐分组/).click(); await page.getByRole('heading', { name: '分组 1' }).waitFor(); };
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); await signIn(page, 'headquarters'); await groups(page); });
test('reload while a group is edited', async ({ page }) => {
  await button(page, '添加分组').click();
  // nth counts from zero, so the new group is the third; this relies on the kit starting with two.
  await page.getByLabel('分组名称').nth(2).fill('点心');
  await page.waitForTimeout(600);
  await page.reload(); await say(page, 'reload', 800);
  await button(page, /套餐分组/).click(); await say(page, 'groups', 900);
  await page.goBack(); await say(page, 'back', 300);
  await agree(page).catch(() => console.log('no dialog')); await say(page, 'given up', 500);
  // Opened once more after giving up, to show whether 点心 is gone or comes back.
  await button(page, /套餐分组/).click(); await say(page, 'groups anew', 900);
});
test('picks, then every way back; reload in the picker', async ({ page }) => {
  await button(page, '添加商品').last().click();
  await page.getByRole('tab', { name: '乳品烘焙' }).click();
  await page.getByRole('checkbox', { name: '原味酸奶' }).click();
  await page.waitForTimeout(600);
  // The pick has not been confirmed with 确定 when the page reloads, so the snapshots tell whether a
  // bare tick is kept.
  await page.reload(); await say(page, 'reload in picker', 600);
  await button(page, /套餐分组/).click(); await say(page, 'groups', 900);
  await button(page, '添加商品').last().click();
  await page.getByRole('searchbox').fill('茉莉');
  await button(page, '茉莉鲜奶茶').click(); await page.waitForTimeout(700);
  await page.getByRole('checkbox', { name: '大杯 / 冰' }).click();
  // Goes back while the variants are still open, which shows whether the step closes them alone or
  // leaves the picker as well.
  await page.goBack(); await say(page, 'back with the sheet open', 900);
});
test('odd quantities', async ({ page }) => {
  const q = page.getByLabel('全麦吐司', { exact: true });
  console.log(await page.getByRole('textbox').evaluateAll((all) => all.map((one) => one.getAttribute('aria-label'))));
  await button(page, '添加分组').click();
  await page.getByLabel('分组名称').nth(2).fill('名'.repeat(30));
  await button(page, '添加商品').last().click();
  await page.getByRole('tab', { name: '乳品烘焙' }).click();
  await page.getByRole('checkbox', { name: '原味酸奶' }).click();
  await button(page, '确定').click();
  const qty = page.getByLabel('原味酸奶', { exact: true });
  // The values cover zero, a negative, fractions, an empty field and a number of 23 digits, beyond
  // what a JavaScript number holds exactly. Focus leaves the field each time before it is read, so
  // the print shows the value after any correction on blur.
  for (const odd of ['0', '-3', '0.5', '1.2345', '', '99999999999999999999999']) {
    await qty.fill(odd); await page.getByLabel('分组名称').first().focus();
    console.log('qty', odd, '=>', await qty.inputValue());
  }
  await page.screenshot({ path: '/tmp/l14-2s/kit-odd.png', scale: 'css' });
  await button(page, '保存').click(); await say(page, 'handed', 900);
  // Listening starts before the click so that the request cannot be missed. The first PUT of any
  // address satisfies it.
  const put = page.waitForRequest((r) => r.method() === 'PUT');
  await button(page, '保存').click();
  // The last group is the one added in this test, so this prints its name and quantity as sent,
  // not as displayed.
  console.log(JSON.stringify((await put).postDataJSON().kit_group_list?.at(-1)));
  await say(page, 'saved');
});
test('two people at one kit', async ({ page }) => {
  await page.getByLabel('分组名称').first().fill('饮品');
  // Hands the name to the kit form without sending the kit. The colleague then completes both
  // saves, so the page's own second save rests on an older state.
  await button(page, '保存').click(); await page.waitForTimeout(500);
  const theirs = await colleague(page, 'headquarters', '/createKit?productId=k2');
  await button(theirs, /套餐分组/).click();
  await theirs.getByLabel('分组名称').nth(1).fill('面点');
  await button(theirs, '保存').click(); await theirs.waitForTimeout(500);
  await button(theirs, '保存').click(); await say(theirs, 'theirs');
  await button(page, '保存').click(); await say(page, 'mine', 1500);
  await page.screenshot({ path: '/tmp/l14-2s/kit-clash.png', scale: 'css' });
});
test('a double tap on save hands back once, and stays on the kit', async ({ page }) => {
  await page.getByLabel('分组名称').first().fill('饮品');
  // The kit form has a 保存 button too, so the second click could land there and save the kit by
  // accident.
  await button(page, '保存').dblclick(); await page.waitForTimeout(1500); await say(page, 'after dblclick');
});
test('the variants of a picked product cannot be read', async ({ page }) => {
  await button(page, '添加商品').last().click();
  await page.getByRole('searchbox').fill('茉莉');
  // Set after the search has been typed, so that opening the product is what runs into the empty
  // answer.
  await weather(page, { failing: [{ call: 'GET products/', times: 1, answer: 'empty' }] });
  await button(page, '茉莉鲜奶茶').click(); await say(page, 'variants empty', 700);
  await page.screenshot({ path: '/tmp/l14-2s/kit-variants.png', scale: 'css' });
});
