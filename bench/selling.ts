import { scenario } from '../e2e/people';
import { pressToPaint } from './frames';
import { measureYardstick } from './rows';
import { signIn } from './signIn';
import { type Bench, median } from './types';

/** The counter of a store with 2,000 products: a tap, and the cart with its total. */
export const selling: Bench = async ({ page, origin }) => {
  const yardstick = await measureYardstick(page, origin);
  await signIn(page, origin);
  await scenario(page, { extraProducts: 2000 });
  await page.goto(`${origin}/orderForCustomer`);
  const goods = [
    ['有机上海青（基地直采，精选净菜）', 6],
    ['菠菜', 3],
  ] as const;
  const durations: number[] = [];
  let [total, wrongTotals] = [0, 0];
  for (let press = 0; press < 30; press++) {
    const [name, price] = goods[press % 2 ? 1 : 0];
    total += price;
    durations.push(await pressToPaint(page.getByRole('button', { name: `增加${name}`, exact: true })));
    if (!(await page.getByText(`￥${total}.00`).last().isVisible())) wrongTotals += 1;
    await page.waitForTimeout(60);
  }
  return [
    {
      name: 'goods into the cart beside 2,000 others, tap to paint',
      value: median(durations),
      limit: yardstick * 0.7,
      unit: 'ms',
    },
    { name: 'taps after which the total was another', value: wrongTotals, limit: 0, unit: 'taps' },
  ];
};
