import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { BeautifulTable, type TableColumn } from './BeautifulTable';

interface Row {
  id: string;
  name: string;
  money: number;
}
const data: Row[] = ['甲', '乙', '丙', '丁', '戊'].map((name, index) => ({ id: name, name, money: index }));
const columns: TableColumn<Row>[] = [
  { title: '名称', dataKey: 'name', width: 80, fixed: 'left' },
  {
    title: '金额',
    dataKey: 'money',
    width: 80,
    render: (value, row, index) => `${String(value)}/${row.name}/${index}`,
  },
];

test('a press opens a row in all groups and closes the one before', () => {
  const press = jest.fn();
  const height = jest.fn();
  const below = ({ name }: Row) => <Text>{name}的明细</Text>;
  render(
    <BeautifulTable
      columns={columns}
      data={data}
      fixedLeftExpandedRender={below}
      expandedRender={below}
      onContentRowPress={press}
      onGetTableHeight={height}
    />,
  );
  expect(height).toHaveBeenLastCalledWith(248);
  fireEvent.press(screen.getByText('甲'));
  expect(screen.getAllByText('甲的明细')).toHaveLength(2);
  fireEvent.press(screen.getByText('1/乙/1'));
  expect(screen.queryByText('甲的明细')).toBeNull();
  fireEvent.press(screen.getByText('乙'));
  expect(screen.queryByText('乙的明细')).toBeNull();
  expect(
    press.mock.calls.map(([row, index, wasExpanded]: [Row, number, boolean]) => [row.name, index, wasExpanded]),
  ).toEqual([
    ['甲', 0, false],
    ['乙', 1, false],
    ['乙', 1, true],
  ]);
});
test('without rows there is one body that says so', () => {
  const height = jest.fn();
  render(<BeautifulTable columns={columns} data={[]} onGetTableHeight={height} />);
  expect(height).toHaveBeenLastCalledWith(252);
  expect(screen.getByText('名称')).toBeTruthy();
});
