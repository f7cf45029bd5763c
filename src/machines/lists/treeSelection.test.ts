import { searchTree, toggle, treeRows } from './treeSelection';

interface Node {
  id: string;
  children?: Node[];
}
const tree: Node[] = [
  { id: 'north', children: [{ id: 'n1' }, { id: 'inner', children: [{ id: 'i1' }] }] },
  { id: 's1' },
];
const idOf = ({ id }: Node) => id;
const ids = (rows: readonly Node[]) => rows.map(idOf).join();
const children = (row: Node) => row.children ?? [];
const lines = treeRows(tree, { childrenOf: children, isFolded: ({ id }) => id === 'inner' });
test('a region stands for the rows below it', () => {
  expect(lines.map(({ row, level, targets }) => `${level}${row.id}:${ids(targets)}`)).toEqual([
    '0north:n1,i1',
    '1n1:n1',
    '1inner:i1',
    '0s1:s1',
  ]);
  const [north] = lines;
  const chosen = toggle([{ id: 's1' }, { id: 'i1' }], north?.targets ?? [], idOf);
  expect(ids(chosen)).toBe('s1,i1,n1');
  expect(ids(toggle(chosen, north?.targets ?? [], idOf))).toBe('s1');
});

test('where a parent can be chosen too, it stands for itself and all below it', () => {
  const [north] = treeRows(tree, { childrenOf: children, isFolded: () => false, parentTicks: 'cascade' });
  expect(ids(north?.targets ?? [])).toBe('north,n1,inner,i1');
});
test('a row that a search finds names the one above it', () => {
  const allLines = treeRows(tree, { childrenOf: children, isFolded: () => false });
  const hits = searchTree(allLines, ({ id }) => id.endsWith('1'), idOf);
  expect(hits.map(({ row, parentName }) => [parentName, row.id])).toEqual([
    ['north', 'n1'],
    ['inner', 'i1'],
    [undefined, 's1'],
  ]);
});
