/*
 * Examines how the method form behaves when saving goes wrong, when it is reloaded or left half
 * written, when the session ends and when odd figures are entered. Results go to the log for a
 * person to read; nothing is asserted. fill prepares an unsaved form, the test sets its fault and
 * saves, and rows then reloads the list to show what was really kept, whatever the form claimed.
 */
import { test, type Page } from '@playwright/test';
import { agree, button } from './hands';
import { signIn, weather } from './people';
const say = async (page: Page, what: string) => {
  await page.waitForTimeout(700);
  console.log(`[${what}]`, page.url().replace(/.*:\d+/, ''), (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, 420));
};
/**
 * Navigates away from the form, so it has to come after the last snapshot of it.
 */
const rows = async (page: Page) => {
  await page.goto('/methodManager'); await page.waitForTimeout(1500);
  console.log('   LIST', (await page.locator('body').innerText()).replaceAll('\n', ' | ').slice(0, 500));
};
/**
 * Leaves the form unsaved so that a fault can be set before the save.
 */
const fill = async (page: Page, name: string, value = '微辣') => {
  await page.goto('/methodDetail');
  await page.getByLabel('做法名称', { exact: true }).fill(name);
  await page.getByLabel('属性值名称', { exact: true }).fill(value);
};
test.beforeEach(async ({ page }) => { test.setTimeout(120000); page.setDefaultTimeout(8000); page.on('pageerror', (e) => console.log('PAGEERROR', e.message)); await signIn(page, 'headquarters', '/methodManager'); });
for (const fault of [{ answer: 'lost', done: true }, { answer: 'lost' }, { answer: 'empty', done: true }, { answer: 'empty' }, { answer: 503 }, { answer: 504, done: true }] as const)
test(`new method ${JSON.stringify(fault)}`, async ({ page }) => {
  // The trailing space shows in the list whether the name is trimmed.
  await fill(page, '辣度 ');
  await weather(page, { failing: [{ call: 'POST properties', times: 1, ...fault }] });
  await button(page, '保存').click();
  await say(page, JSON.stringify(fault));
  await page.waitForTimeout(2500);
  // About three seconds after the first snapshot, this one reveals whether the message changes
  // without any click.
  await say(page, 'later');
  const see = button(page, '我知道了');
  if (await see.count()) { await see.click(); await button(page, '保存').click(); await say(page, 'second'); }
  await rows(page);
});
test('same name of colleague, lost and not done', async ({ page }) => {
  await fill(page, '温度', '滚烫');
  await weather(page, { failing: [{ call: 'POST properties', times: 1, answer: 'lost' }] });
  await button(page, '保存').click();
  await say(page, 'same name');
  await rows(page);
});
test('reload and back with a method half written', async ({ page }) => {
  await button(page, '新增做法').click();
  await page.getByLabel('做法名称', { exact: true }).fill('辣度');
  await page.getByLabel('属性值名称', { exact: true }).fill('微辣');
  await page.waitForTimeout(600);
  await page.reload();
  await say(page, 'after reload');
  // NONE is printed if no name field turns up within the 8 second limit, so a reload that leaves
  // the form does not end the test.
  console.log(await page.getByLabel('做法名称', { exact: true }).inputValue().catch(() => 'NONE'));
  await page.goBack();
  await say(page, 'after back');
  await button(page, '返回').first().click().catch(() => {});
  await say(page, 'after back 2');
});
test('sign-in ends while saving', async ({ page }) => {
  await button(page, '新增做法').click();
  await page.getByLabel('做法名称', { exact: true }).fill('辣度');
  await page.getByLabel('属性值名称', { exact: true }).fill('微辣');
  // Set once the form is filled, so that it is the save that meets the ended session.
  await weather(page, { expired: Date.now() + 5000, ended: true });
  await button(page, '保存').click();
  await page.waitForTimeout(1500);
  await say(page, 'ended');
});
test('double tap and odd figures', async ({ page }) => {
  await fill(page, '很长很长很长很长很长很长很长很长很长很长很长很长很长的名称', '0');
  console.log('name', await page.getByLabel('做法名称', { exact: true }).inputValue());
  for (const odd of ['-5', '0', '0.005', '99999999', '1e5', '.5', '007']) {
    // A value the field refuses is skipped without ending the loop. The same list goes into the
    // price and the limit, although 0.005 or .5 makes sense at most for a price; focus moves away
    // before each reading.
    await page.getByLabel('加价', { exact: true }).fill(odd).catch(() => {});
    await page.getByLabel('做法名称', { exact: true }).focus();
    console.log('price', odd, '=>', await page.getByLabel('加价', { exact: true }).inputValue());
    await page.getByLabel('限选数量', { exact: true }).fill(odd).catch(() => {});
    await page.getByLabel('做法名称', { exact: true }).focus();
    console.log('limit', odd, '=>', await page.getByLabel('限选数量', { exact: true }).inputValue());
  }
  // Puts plain values back, since the last odd one would otherwise take part in the save.
  await page.getByLabel('加价', { exact: true }).fill('1');
  await page.getByLabel('限选数量', { exact: true }).fill('1');
  let posts = 0;
  // Attached before the double click so that both possible requests are counted; 1 in the log
  // means the second click sent nothing.
  page.on('request', (r) => { if (r.method() === 'POST' && r.url().includes('/properties')) posts += 1; });
  // The delay keeps the first request open while the second click arrives, which is when a
  // duplicate could slip through.
  await weather(page, { slow: 500 });
  await button(page, '保存').dblclick();
  await page.waitForTimeout(2500);
  await weather(page, { slow: 0 });
  console.log('posts', posts);
  await page.screenshot({ path: '/tmp/l14-2s/long-method.png', scale: 'css' });
  await rows(page);
});
