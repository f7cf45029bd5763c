import { locationTree, type PlaceNode, regionOf, storesIn } from './locationTree';
import { columnOf, searchCategories, twoLevels } from './productCategories';
import { filterPlaces, type StoreFilter } from './storeFilter';

const store = (id: string, position = 1) => ({ id, name: id, position });
const zone = (id: string, parent_id: string | null, deep_level: number, stores: string[], position = 0) => ({
  id,
  name: id,
  parent_id,
  deep_level,
  position,
  location_list: stores.map((one) => store(one)),
});
const textOf = ({ id, contents }: PlaceNode): string =>
  id + (contents.length ? `(${contents.map(textOf).join(' ')})` : '');

test('the top region shows its own stores, with the regions below it beside it; empty ones are gone', () => {
  const tree = locationTree([
    zone('top', null, 1, ['A']),
    zone('R', 'top', 2, ['B']),
    zone('late', 'R', 3, ['C'], 2),
    zone('empty', 'top', 2, []),
    zone('bare', 'top', 2, []),
    zone('inner', 'bare', 3, ['D']),
  ]);
  expect(tree.map(textOf)).toEqual(['top(A)', 'R(B late(C))', 'bare(inner(D))']);
});

test.each([
  ['all of them', ['A', 'A2', 'B', 'C', 'D'], 'whole'],
  ['a region with those below it', ['C', 'B'], 'R'],
  ['a region without those below it', ['B'], undefined],
  ['the only store of a region', ['D'], undefined],
  ['the own stores of the top region, whose id stands for all', ['A', 'A2'], undefined],
  ['a region and more', ['B', 'C', 'D'], undefined],
])('%s: %s are asked for as %s', (_, ids, region) => {
  const tree = locationTree([
    zone('top', null, 1, ['A', 'A2']),
    zone('R', 'top', 2, ['B']),
    zone('late', 'R', 3, ['C'], 2),
    zone('S', 'top', 2, ['D']),
  ]);
  const chosen = storesIn(tree).filter(({ id }) => ids.includes(id));
  expect(regionOf(tree, chosen, { id: 'whole', name: '' })?.id).toBe(region);
});

const roots = [
  {
    id: '1',
    name: '饮料',
    child_product_type_list: [
      { id: '5', name: '果汁', child_product_type_list: ['7', '8'].map((id) => ({ id, name: id })) },
      { id: '6', name: '饮料用杯' },
    ],
  },
];
test('a category of the second level stands for those below it, then itself', () => {
  expect(twoLevels(roots)[0]?.child_product_type_list.map(({ id }) => id)).toEqual(['7,8,5', '6']);
  expect(columnOf(roots, ['8', '6'])).toMatchObject([{ id: '8,6', children: [{ id: '8' }, { id: '6' }] }]);
});
test('a search finds children only below a root that holds the text too', () => {
  const childCounts = (text: string) => searchCategories(roots, text).map((one) => one.child_product_type_list?.length);
  expect([childCounts('果汁'), childCounts('饮料'), childCounts('')]).toEqual([[], [1], [2]]);
});

test('a filter keeps a region with its own stores only, and drops what is left empty', () => {
  const place = (id: string, contents: PlaceNode[] = [], overrides: Partial<PlaceNode> = {}): PlaceNode => ({
    id,
    name: id,
    isZone: contents.length > 0,
    contents,
    province: '浙江省',
    city: '杭州市',
    ...overrides,
  });
  const tree = [
    place('R', [place('S1'), place('in', [place('S2', [], { location_type: 'FRANCHISE_STORE', city: '宁波市' })])]),
    place('S3', [], { location_tag_list: [{ name: '社区店' }] }),
  ];
  const filtered = (values: Partial<StoreFilter>) =>
    filterPlaces(tree, { type: '', region: '', cities: [], tags: [], ...values }).map(textOf);
  expect(filtered({})).toEqual(['R(S1 in(S2))', 'S3']);
  expect(filtered({ region: 'R' })).toEqual(['R(S1)', 'S3']);
  expect(filtered({ region: 'in' })).toEqual(['in(S2)', 'S3']);
  expect(filtered({ type: 'FRANCHISE_STORE' })).toEqual(['R(in(S2))']);
  expect(filtered({ cities: ['浙江省宁波市'] })).toEqual(['R(in(S2))']);
  expect(filtered({ tags: ['社区店'] })).toEqual(['S3']);
});
