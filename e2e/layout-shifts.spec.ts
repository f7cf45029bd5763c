// Each page of the menu has the name that the menu gives it, and stands still while it loads: what somebody reads, or is
// about to press, stays at its place.
import { expect, type Page, test } from '@playwright/test';
import { dialog } from './actions';
import { signIn, scenario, type Who } from './people';

/** By the browser's own measure of how much moves how far: people hardly notice this. */
const MAX_SHIFT = 0.1;
declare global {
  var moved: number;
}
function measureShifts(): void {
  globalThis.moved = 0;
  type Shift = PerformanceEntry & { value: number; hadRecentInput: boolean };
  new PerformanceObserver((list) => {
    for (const { value, hadRecentInput } of list.getEntries() as Shift[]) if (!hadRecentInput) moved += value;
  }).observe({ type: 'layout-shift', buffered: true });
}
/** The page with this title, without anything that says "loading". */
const isLoaded = (title: string): boolean =>
  [...document.querySelectorAll('h1')].some((one) => one.innerText === title && one.getClientRects().length > 0) &&
  !document.body.innerText.includes('加载中');
/** Waits until nothing has been on its way for a moment. */
function trackCalls(page: Page): () => Promise<void> {
  const openCalls = new Set<unknown>();
  let lastEnd = 0;
  const endCall = (request: unknown) => {
    openCalls.delete(request);
    lastEnd = Date.now();
  };
  page.on('request', (one) => openCalls.add(one));
  page.on('requestfinished', endCall).on('requestfailed', endCall);
  return async () => {
    lastEnd = Date.now();
    await expect.poll(() => !openCalls.size && Date.now() - lastEnd > 100, { intervals: [25] }).toBe(true);
  };
}
/** The pages behind these entries that move too much, and how much. Each must be called as its entry. */
async function visitPages(page: Page, tab: string, isMine: (name: string, at: number) => boolean): Promise<object> {
  const waitForCalls = trackCalls(page);
  await page.addInitScript(measureShifts);
  await page.goto(`/main?tab=${tab}`);
  const entries = page.getByRole('button').and(page.locator('[aria-label]'));
  await expect(entries.nth(9)).toBeVisible();
  await waitForCalls();
  const names = await entries.evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel ?? ''));
  const shifts: Record<string, number> = {};
  for (const name of names.filter(isMine)) {
    // Pressed without a finger: what moves right after a touch isn't measured.
    await entries.and(page.getByRole('button', { name, exact: true })).evaluate((entry: HTMLElement) => {
      moved = 0;
      entry.click();
    });
    const title = name.replace(/^Vesko (?=新增调)/, ''); // new transfers of the bridge are called as all others
    await page.waitForFunction(isLoaded, title, { polling: 50 });
    await waitForCalls();
    const shift = await page.evaluate(() => moved);
    if (shift > MAX_SHIFT) shifts[name] = shift;
    if (await dialog(page).isVisible()) await dialog(page).getByRole('button').last().click();
    await page.goBack();
  }
  return shifts;
}

/** The headquarters' menu has nearly everything; stores have these beside it, or another page for them. */
const storeEntries = /价签打印|排队叫号|代客下单|台位预订|云打印|门店管理|台位管理|记账户流水|新增要货单|新增盘点单/;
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
      ['applications', (name) => storeEntries.test(name)],
      ['report', (name) => name === '实时桌台'],
    ],
  ],
] as [Who, [string, (name: string, at: number) => boolean][]][])
  test(`pages of the menu stand still while they load, and are called as there: ${who}`, async ({ page }) => {
    test.slow();
    await signIn(page, who);
    await scenario(page, { delay: 300 });
    // Pages mostly wait for answers: several load beside each other.
    const otherTabs = await Promise.all(walks.slice(1).map(() => page.context().newPage()));
    const tabs = [page, ...otherTabs];
    const shifts = await Promise.all(walks.map(([tab, isMine], at) => visitPages(tabs[at] as Page, tab, isMine)));
    expect(Object.assign({}, ...shifts)).toEqual({});
    await Promise.all(otherTabs.map((tab) => tab.close()));
  });
