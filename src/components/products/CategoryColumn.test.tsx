import { act, render, screen } from '@testing-library/react-native';
import { ScrollView, Text } from 'react-native';
import { ViewTabs } from '@/components/tabs';
import { type ApiResult, success } from '@/core/server/http';
import { SwipeRow } from '@/machines/lists/SwipeRow';
import { createScrollGroup, Sideways } from '@/machines/reports/horizontalScroll';
import { CategoryColumn, type ColumnNode, LoadedColumn } from './CategoryColumn';

test('while no category can be chosen, the room of the rows says why it is empty', async () => {
  let respond: (response: ApiResult<ColumnNode[]>) => void = () => undefined;
  render(<LoadedColumn<ColumnNode> load={() => new Promise((resolve) => (respond = resolve))} onChoose={jest.fn()} />);
  expect(screen.getByText('加载中...')).toBeOnTheScreen();
  await act(async () => respond(success({ data: [] })));
  expect(screen.getByText('暂无数据')).toBeOnTheScreen();
});

// The tap does nothing while several lists would follow it.
test('a tap on the clock of an iPhone brings the main list of a page to its top, and nothing beside or in it', () => {
  const noop = () => undefined;
  render(
    <>
      <CategoryColumn roots={[]} onPress={noop} />
      <ViewTabs whole tabs={[]} onChange={noop} />
      <SwipeRow id="" name="" label="" onPress={noop}>
        <Text />
      </SwipeRow>
      <Sideways with={createScrollGroup()} stops={[0]}>
        <Text />
      </Sideways>
    </>,
  );
  expect(screen.UNSAFE_getAllByType(ScrollView).map(({ props }) => props.scrollsToTop as unknown)).toEqual(
    Array(4).fill(false),
  );
});
