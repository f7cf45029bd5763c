import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type ApiResult, success } from '@/core/server/http';
import { CategoryColumn, type ColumnNode, LoadedColumn } from './CategoryColumn';

test('while no category can be chosen, the room of the rows says why it is empty', async () => {
  let respond: (response: ApiResult<ColumnNode[]>) => void = () => undefined;
  render(<LoadedColumn<ColumnNode> load={() => new Promise((resolve) => (respond = resolve))} onChoose={jest.fn()} />);
  expect(screen.getByText('数据加载中...')).toBeOnTheScreen();
  await act(async () => respond(success({ data: [] })));
  expect(screen.getByText('暂无数据')).toBeOnTheScreen();
});

test('a category of the third level can be chosen, too', () => {
  const node = (name: string, ...children: ColumnNode[]): ColumnNode => ({ id: name, name, children });
  const onPress = jest.fn();
  const roots = [node('蔬菜', node('叶菜', node('菠菜')), node('根菜', node('萝卜')))];
  render(<CategoryColumn roots={roots} first={roots[0]} onPress={onPress} />);
  fireEvent.press(screen.getByText('叶菜'));
  fireEvent.press(screen.getByText('菠菜'));
  expect(onPress).toHaveBeenLastCalledWith(expect.objectContaining({ name: '菠菜' }));
  expect(screen.getByRole('tab', { selected: true, name: '菠菜' })).toBeOnTheScreen();
  expect(screen.queryByText('萝卜')).not.toBeOnTheScreen();
});
