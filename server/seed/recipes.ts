// What the processing rooms make, and of what. All in base units.
import { dividedBy, times } from '../../src/core/numbers';
import { lineOf } from './documents';
import { goods, type SeedGoods } from './goods';

const MILK = '清晨牧场高端鲜牛奶 巴氏杀菌 原生高钙';
type Part = readonly [name: string, count: string];
const bread: readonly [Part, ...Part[]] = [
  ['全麦吐司', '10'],
  ['高筋面粉', '2'],
  [MILK, '1'],
  ['农家散养土鸡蛋', '6'],
];
const yoghurt: readonly [Part, ...Part[]] = [
  ['原味酸奶', '24'],
  [MILK, '4'],
];
const itemNamed = (name: string): SeedGoods => {
  const item = goods.find((one) => one.name === name);
  if (!item) throw new Error(`No such goods: ${name}`);
  return item;
};
/** What goods take as their recipe says, for so many of them; nothing where they have none. */
export function recipeOf(variant: string, count: string): { material: SeedGoods; count: string }[] {
  const [product, ...parts] = [bread, yoghurt].find(([[name]]) => itemNamed(name).id === variant) ?? [];
  return parts.map(([name, each]) => ({
    material: itemNamed(name),
    count: dividedBy(times(count, each), product?.[1]),
  }));
}
/** Whether a recipe names it. */
export const isInRecipe = (variant: string): boolean =>
  [bread, yoghurt].flat().some(([name]) => itemNamed(name).id === variant);
/** Made goods and their materials; every second time it is bread. */
export function madeGoods(at: number) {
  const [product, ...materials] = (at % 2 ? yoghurt : bread).map(([name, count]) => {
    const item = itemNamed(name);
    return lineOf({ ...item, unit: item.base, rate: 1 }, count);
  });
  return { products: product ? [product] : [], materials };
}
