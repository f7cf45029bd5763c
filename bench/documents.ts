import type { Page, Route } from '@playwright/test';
import type { PurchaseOrder } from '../src/pages/stock/purchasing/api';
import { longestFrame, pressToPaint, shownAt } from './frames';
import { measureYardstick } from './rows';
import { signIn } from './signIn';
import { type Bench, median } from './types';

/** An order of the server, with as many lines of its first one as asked for. */
async function answerWithLines(route: Route, count: number): Promise<void> {
  const response = await route.fetch();
  const body = (await response.json()) as { data: PurchaseOrder };
  const [line] = body.data.purchase_order_detail_list;
  if (line)
    body.data.purchase_order_detail_list = Array.from({ length: count }, (_, at) => ({
      ...line,
      id: `l${at}`,
      product_variant_id: `x${at + 1}`,
      product_title: `物品${at + 1}`,
    }));
  await route.fulfill({ response, json: body });
}
const ORDER = /purchase_orders\/(\w+)\.json/;
async function measureOrder(
  page: Page,
  origin: string,
  id: string,
  lines: number,
): Promise<{ opens: number; changes: number }> {
  await page.unrouteAll();
  await page.route(ORDER, (route) => answerWithLines(route, lines));
  await page.goto(`${origin}/addPurchaseOrderDetail?id=${id}`, { waitUntil: 'commit' });
  const plus = page.getByRole('button', { name: '增加物品1', exact: true });
  const opens = await shownAt(page, '[aria-label="增加物品1"]');
  await page.waitForTimeout(1500); // what else it reads
  const durations: number[] = [];
  for (let press = 0; press < 15; press++) {
    durations.push(await pressToPaint(plus));
    await page.waitForTimeout(60);
  }
  return { opens, changes: median(durations) };
}
/** Long documents and long lists of them. */
export const documents: Bench = async ({ page, origin }) => {
  const yardstick = await measureYardstick(page, origin);
  await signIn(page, origin);
  await page.goto(`${origin}/purchaseOrder`);
  const response = page.waitForResponse(/purchase_orders\.json/);
  await page.reload();
  const { data: orders } = (await (await response).json()) as { data: PurchaseOrder[] };
  const id = orders.find(({ state_code }) => state_code === 10)?.id ?? '';
  const shortOrder = await measureOrder(page, origin, id, 100);
  const longOrder = await measureOrder(page, origin, id, 1000);

  await page.unrouteAll();
  await page.route(/purchase_orders\.json\?/, (route) => {
    const offset = Number(new URL(route.request().url()).searchParams.get('offset'));
    const rows = Array.from({ length: offset < 1000 ? 20 : 0 }, (_, at) => ({
      ...orders[at % orders.length],
      id: `d${offset + at}`,
      order_no: `CG${offset + at}`,
    }));
    return route.fulfill({ json: { data: rows } });
  });
  await page.goto(`${origin}/purchaseOrder`);
  await page.getByTestId(/^CG/).first().hover();
  for (let turn = 0; turn < 400; turn++) {
    await page.mouse.wheel(0, 1500);
    if (await page.getByText('没有更多了').isVisible()) break;
    await page.waitForTimeout(20);
  }
  const longestScroll = await longestFrame(page, 60, { y: -800 });
  return [
    { name: 'an order of 1,000 lines opens', value: longOrder.opens, limit: yardstick * 40, unit: 'ms' },
    { name: 'a quantity changed in it, press to paint', value: longOrder.changes, limit: yardstick * 0.5, unit: 'ms' },
    {
      name: `the same beside 100 lines (${shortOrder.changes.toFixed(1)} ms)`,
      value: longOrder.changes / shortOrder.changes,
      limit: 2,
      unit: 'x',
    },
    { name: 'a list of 1,000 orders scrolled, longest frame', value: longestScroll, limit: yardstick * 2, unit: 'ms' },
  ];
};
