// What the chain sells and stocks. Only data.
import { suppliers } from './chain';

/**
 * Categories with two levels, and the goods of each: name, pack, base unit, buying unit and its rate, cost. What is
 * weighed may be counted, too: in pieces of about so many base units.
 */
type Goods = readonly [
  name: string,
  spec: string,
  base: string,
  unit: string,
  rate: number,
  cost: string,
  piece?: string,
  weight?: string,
];
const shelves: readonly (readonly [
  category: string,
  subs: readonly (readonly [name: string, goods: readonly Goods[]])[],
])[] = [
  [
    '蔬菜水果',
    [
      [
        '叶菜类',
        [
          ['有机上海青（基地直采，精选净菜）', '300g/袋 · 20 袋/箱', '袋', '箱', 20, '4.32'],
          ['小白菜', '散装', '千克', '千克', 1, '3.6'],
          ['菠菜', '250g/把', '把', '箱', 24, '2.15'],
        ],
      ],
      [
        '茄果瓜类',
        [
          ['西兰花', '散装 · 一级', '千克', '千克', 1, '7.9'],
          ['水洗胡萝卜', '5kg/袋', '千克', '袋', 5, '3.7'],
          ['沙瓤西红柿', '散装', '千克', '千克', 1, '6.85'],
          ['水果黄瓜', '散装', '千克', '千克', 1, '8.2'],
          ['东北甜糯玉米棒（真空装）', '2 支/袋 · 30 袋/箱', '袋', '箱', 30, '4.2'],
        ],
      ],
      ['进口水果', [['新西兰金奇异果', '33 粒/箱', '粒', '箱', 33, '3.333']]],
    ],
  ],
  [
    '乳品烘焙',
    [
      [
        '低温乳品',
        [
          ['清晨牧场高端鲜牛奶 巴氏杀菌 原生高钙', '950ml × 12 瓶', '瓶', '箱', 12, '18.2083'],
          ['原味酸奶', '150g × 24 杯', '杯', '箱', 24, '3.1'],
        ],
      ],
      ['面包', [['全麦吐司', '400g', '袋', '袋', 1, '9.8']]],
    ],
  ],
  [
    '肉禽蛋品',
    [
      [
        '蛋品',
        [
          ['农家散养土鸡蛋', '30 枚/板', '枚', '板', 30, '1.0667'],
          ['咸鸭蛋', '6 枚/盒', '盒', '盒', 1, '11.5'],
        ],
      ],
      ['猪肉', [['黑猪五花肉', '散装', '千克', '千克', 1, '52.8', '块', '1.5']]],
    ],
  ],
  ['水产海鲜', [['冰鲜', [['舟山带鱼段', '500g/袋', '袋', '箱', 20, '23.5']]]]],
  [
    '粮油调味',
    [
      [
        '米面',
        [
          ['五常稻花香大米', '5kg/袋', '袋', '袋', 1, '49.9'],
          ['高筋面粉', '2.5kg/袋', '袋', '箱', 8, '13.25'],
        ],
      ],
      ['食用油', [['压榨菜籽油', '5L/桶 · 4 桶/箱', '桶', '箱', 4, '68.4']]],
    ],
  ],
  [
    '酒水饮料',
    [
      [
        '饮料',
        [
          ['苹果汁', '1L × 12 盒', '盒', '箱', 12, '8.35'],
          ['天然矿泉水', '550ml × 24 瓶', '瓶', '箱', 24, '1.05'],
        ],
      ],
    ],
  ],
  ['日用百货', [['纸品', [['抽取式面巾纸', '3 层 120 抽 × 6 包', '提', '箱', 8, '14.6']]]]],
];

export const categories = shelves.flatMap(([name, subs], at) => [
  { item_type_id: `c${at + 1}`, item_type_name: name, parent_id: '', item_type_position: at },
  ...subs.map(([sub], n) => ({
    item_type_id: `c${at + 1}${n + 1}`,
    item_type_name: sub,
    parent_id: `c${at + 1}`,
    item_type_position: n,
  })),
]);

export interface SeedGoods {
  id: string;
  name: string;
  spec: string;
  code: string;
  barcode: string;
  type: string;
  typeName: string;
  base: string;
  unit: string;
  rate: number;
  cost: string;
  /** Weighed goods are counted in these, too, each of about this weight. */
  piece?: string;
  weight?: string;
  tax: string;
  /** Who mainly supplies it. */
  supplier: string;
}
export const goods: readonly SeedGoods[] = shelves
  .flatMap(([, subs], at) =>
    subs.flatMap(([typeName, rows], n) => rows.map((row) => ({ row, typeName, type: `c${at + 1}${n + 1}`, at }))),
  )
  .map(({ row: [name, spec, base, unit, rate, cost, piece, weight], typeName, type, at }, n) => ({
    id: `v${n + 1}`,
    name,
    spec,
    code: `SP${String(28600 + n)}`,
    barcode: `69079925${String(13500 + n)}`,
    type,
    typeName,
    base,
    unit,
    rate,
    cost,
    piece,
    weight,
    tax: at < 2 ? '0.09' : '0.13',
    supplier: suppliers[[0, 1, 0, 2, 3, 4, 4][at] ?? 0]?.id ?? '',
  }));
/** Where its picture lies; ../goodsPictures.ts draws it. */
export const goodsPicture = (id: string): { src: string } => ({ src: `/goods/${id}` });
