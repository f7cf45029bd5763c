import { act, render, screen } from '@testing-library/react-native';
import { type ApiResult, success } from '@/core/server/http';
import { type ColumnNode, LoadedColumn } from './CategoryColumn';

test('while no category can be chosen, the room of the rows says why it is empty', async () => {
  let respond: (response: ApiResult<ColumnNode[]>) => void = () => undefined;
  render(<LoadedColumn<ColumnNode> load={() => new Promise((resolve) => (respond = resolve))} onChoose={jest.fn()} />);
  expect(screen.getByText('加载中...')).toBeOnTheScreen();
  await act(async () => respond(success({ data: [] })));
  expect(screen.getByText('暂无数据')).toBeOnTheScreen();
});
