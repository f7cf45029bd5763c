import { PixelRatio } from 'react-native';
import { figureWidth } from '@/components/figures';
import { scaleSize } from '@/kit/units';
import {
  asMoney,
  cellText,
  type ColumnDef,
  fitColumns,
  layoutColumns,
  type ReportRow,
  sortRows,
  summaryText,
} from './columns';
import { createScrollGroup, targetStop } from './horizontalScroll';

const cell = (value: unknown, valueFormatter?: () => string) =>
  cellText({ field: 'a', valueFormatter }, { a: value }, 0);
test.each([
  [cell(0), ''],
  [cell('null'), ''],
  [cell(undefined), ''],
  [cell(0, () => '0.00'), '0.00'],
  [cellText({ field: '', type: 'index' }, {}, 4), '5'],
  [summaryText({ field: 'a' }, {}), '-'],
  [summaryText({ field: 'toString' }, {}), '-'],
  [summaryText({ field: 'a' }, { a: 0 }), '0'],
])('%j = %j', (text, expected) => expect(text).toBe(expected));

test('columns fill a wide table, and keep their width in a narrow one', () => {
  const columns: ColumnDef[] = [{ field: 'name', pinned: true }, { field: 'a' }, { field: 'b' }];
  const widths = (room: number) => layoutColumns(columns, false, room).others.map(({ drawnWidth }) => drawnWidth);
  const [width = 0] = widths(0);
  expect(widths(0)).toEqual([width, width]);
  expect(widths(width * 5)).toEqual([width * 2, width * 2]);
});

test('a table that is a little too wide gives up what its figures and names can spare', () => {
  const columns: ColumnDef[] = [
    { field: 'name', pinned: true },
    { field: 'a', align: 'right', minWidth: 40 },
  ];
  const widths = (room: number) => {
    const { pinned, others } = layoutColumns(columns, false, room);
    return [...pinned, ...others].map(({ drawnWidth }) => drawnWidth);
  };
  const [name = 0, figure = 0] = widths(0);
  const narrow = widths(name + figure - 20);
  expect(narrow.reduce((sum, one) => sum + one)).toBeCloseTo(name + figure - 20);
  expect(narrow[1]).toBeGreaterThan(40);
});

test('where not all columns fit, each view of them shows whole ones, and as many as the others', () => {
  const figures = Array.from('abcdefg', (field): ColumnDef => ({ field, align: 'right', minWidth: 200 }));
  const { others, stops } = layoutColumns(figures, false, 660);
  expect(stops.map(Math.round)).toEqual([0, 660, 1320]);
  expect(others.map(({ drawnWidth }) => Math.round(drawnWidth))).toEqual([220, 220, 220, 330, 330, 330, 330]);
});

test('room that the figures can do without goes to names that would be cut', () => {
  const widths = (name: string) => {
    const columns = fitColumns<ReportRow>(
      [{ field: 'name', pinned: true }, ...Array.from('abc', (field): ColumnDef => ({ field, align: 'right' }))],
      [{ name, a: '1', b: '1', c: '1' }],
    );
    const { pinned, others } = layoutColumns(columns, false, 400);
    return [pinned[0]?.drawnWidth ?? 0, ...others.map(({ drawnWidth }) => drawnWidth)];
  };
  const [short = 0] = widths('一店');
  const [long = 0, ...figures] = widths('鲜禾里·西溪湿地北门社区生活店');
  expect(long).toBeGreaterThan(short);
  expect(long + figures.reduce((sum, one) => sum + one)).toBeCloseTo(400);
});

test.each([
  { name: 'a flick goes on to the next columns', from: 0, x: 60, expected: 100 },
  { name: 'and back', from: 200, x: 150, expected: 100 },
  { name: 'two of them, too', from: 0, x: 130, expected: 200 },
  { name: 'a slight touch moves nothing', from: 100, x: 112, expected: 100 },
  { name: 'other columns begin elsewhere', from: 230, x: 230, expected: 200 },
])('$name', ({ from, x, expected }) => expect(targetStop([0, 100, 200], from, x)).toBe(expected));

test('what follows a scroll never stops it, however late its event comes', () => {
  jest.useFakeTimers();
  const group = createScrollGroup();
  const [rows, titles] = [{ current: { scrollTo: jest.fn() } }, { current: { scrollTo: jest.fn() } }];
  for (const scroller of [rows, titles]) group.join(scroller as never);
  group.move(rows as never, 5);
  jest.advanceTimersByTime(60); // a slow frame
  group.move(titles as never, 5);
  expect([titles, rows].map(({ current }) => current.scrollTo.mock.calls.length)).toEqual([1, 0]);
  jest.useRealTimers();
});

test('on a phone, other figures leave the same columns in sight', () => {
  const titles = { current: { scrollTo: jest.fn() } };
  const group = createScrollGroup();
  group.move(titles as never, 300); // a finger has pushed them to the second of three views
  group.rest(titles as never, [0, 290, 580]);
  expect(titles.current.scrollTo).toHaveBeenLastCalledWith({ x: 290, animated: true });
});

test('a column has room for its longest amount, however many decimals another one has', () => {
  const widths = (...amounts: string[]) =>
    fitColumns(
      [{ field: 'a', align: 'right', valueFormatter: asMoney }],
      amounts.map((a) => ({ a })),
    ).map(({ minWidth }) => minWidth);
  expect(widths('0.33333333333333', '1234567')).toEqual(widths('1234567'));
});

test('a phone shows a name and three figures at once', () => {
  const figures = ['销售次数', '销售数量', '销售金额'].map((headerName): ColumnDef => ({
    field: headerName,
    headerName,
    width: 90,
    align: 'right',
    isSort: true,
  }));
  const columns = fitColumns([{ field: 'name', width: 90, pinned: true }, ...figures], [{ name: '林小满' }]);
  expect(layoutColumns(columns, false, scaleSize(354)).stops).toEqual([0]);
});

test('a phone with larger texts has wider figures', () => {
  const scale = jest.spyOn(PixelRatio, 'getFontScale').mockReturnValue(1);
  const width = figureWidth('1,234,567.00');
  scale.mockReturnValue(1.5);
  expect(figureWidth('1,234,567.00')).toBeCloseTo(width * 1.5);
});

test('figures sort as numbers, missing ones as 0', () => {
  const rows = [{ a: '9' }, { a: '10.5' }, {}, { a: '-1' }];
  expect(sortRows(rows, 'a', true)).toEqual([{ a: '10.5' }, { a: '9' }, {}, { a: '-1' }]);
});
