// Each page of the menu has the name that the menu gives it, and stands still while it loads: what somebody reads, or is
// about to press, stays at its place.
import { expect, type Page, test } from '@playwright/test';
import { dialog } from './hands';
import { signIn, scenario, type Who } from './people';

/** By the browser's own measure of how much moves how far: people hardly notice this. */
const CALM = 0.1;
declare global {
  var moved: number;
}
function measure(): void {
  globalThis.moved = 0;
  type Shift = PerformanceEntry & { value: number; hadRecentInput: boolean };
  new PerformanceObserver((list) => {
    for (const { value, hadRecentInput } of list.getEntries() as Shift[]) if (!hadRecentInput) moved += value;
  }).observe({ type: 'layout-shift', buffered: true });
}
/** The page with this title, without anything that says "loading". */
const isThere = (title: string): boolean =>
  [...document.querySelectorAll('h1')].some((one) => one.innerText === title && one.getClientRects().length > 0) &&
  !document.body.innerText.includes('加载中');
/** Waits until nothing has been on its way for a moment. */
function quietOf(page: Page): () => Promise<void> {
  const open = new Set<unknown>();
  let last = 0;
  const end = (one: unknown) => {
    open.delete(one);
    last = Date.now();
  };
  page.on('request', (one) => open.add(one));
  page.on('requestfinished', end).on('requestfailed', end);
  return async () => {
    last = Date.now();
    await expect.poll(() => !open.size && Date.now() - last > 100, { intervals: [25] }).toBe(true);
  };
}
/** The pages behind these entries that move too much, and how much. Each must be called as its entry. */
async function walk(page: Page, tab: string, isMine: (name: string, at: number) => boolean): Promise<object> {
  const quiet = quietOf(page);
  await page.addInitScript(measure);
  await page.goto(`/main?tab=${tab}`);
  const entries = page.getByRole('button').and(page.locator('[aria-label]'));
  await expect(entries.nth(9)).toBeVisible();
  await quiet();
  const names = await entries.evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel ?? ''));
  const jumping: Record<string, number> = {};
  for (const name of names.filter(isMine)) {
    // Pressed without a finger: what moves right after a touch isn't measured.
    await entries.and(page.getByRole('button', { name, exact: true })).evaluate((entry: HTMLElement) => {
      moved = 0;
      entry.click();
    });
    await page.waitForFunction(isThere, name, { polling: 50 });
    await quiet();
    const shift = await page.evaluate(() => moved);
    if (shift > CALM) jumping[name] = shift;
    if (await dialog(page).isVisible()) await dialog(page).getByRole('button').last().click();
    await page.goBack();
  }
  return jumping;
}

/** The headquarters' menu has nearly everything; stores have these beside it, or another page for them. */
const ofStores = /价签打印|排队叫号|代客下单|台位预订|云打印|门店管理|台位管理|记账户流水|新增要货单|新增盘点单/;
for (const [who, walks] of [
  [
    'headquarters',
    [
      ['applications', (_, at) => at % 2 === 0],
      ['applications', (_, at) => at % 2 === 1],
      ['report', () => true],
    ],
  ],
  [
    'manager',
    [
      ['applications', (name) => ofStores.test(name)],
      ['report', (name) => name === '实时桌台'],
    ],
  ],
] as [Who, [string, (name: string, at: number) => boolean][]][])
  test(`pages of the menu stand still while they load, and are called as there: ${who}`, async ({ page }) => {
    test.slow();
    await signIn(page, who);
    await scenario(page, { slow: 300 });
    // Pages mostly wait for answers: several load beside each other.
    const others = await Promise.all(walks.slice(1).map(() => page.context().newPage()));
    const tabs = [page, ...others];
    const found = await Promise.all(walks.map(([tab, isMine], at) => walk(tabs[at] as Page, tab, isMine)));
    expect(Object.assign({}, ...found)).toEqual({});
    await Promise.all(others.map((tab) => tab.close()));
  });
