// What the processing rooms make, and of what. All in base units.
import { lineOf } from './documents';
import { goods } from './goods';

const MILK = '清晨牧场高端鲜牛奶 巴氏杀菌 原生高钙';
type Part = readonly [name: string, count: string];
const bread: readonly Part[] = [
  ['全麦吐司', '10'],
  ['高筋面粉', '2'],
  [MILK, '1'],
  ['农家散养土鸡蛋', '6'],
];
const yoghurt: readonly Part[] = [
  ['原味酸奶', '24'],
  [MILK, '4'],
];
/** Made goods and their materials; every second time it is bread. */
export function madeGoods(at: number) {
  const [product, ...materials] = (at % 2 ? yoghurt : bread).map(([name, count]) => {
    const one = goods.find((known) => known.name === name);
    if (!one) throw new Error(`No such goods: ${name}`);
    return lineOf({ ...one, unit: one.base, rate: 1 }, count);
  });
  return { products: product ? [product] : [], materials };
}
