import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { success } from '@/core/server/http';
import { Root } from '@/kit/Root';
import type { Doc, DocumentFilter } from '../description';
import { emptyFilter } from '../shared/lists';
import { type DocumentSource, SourcesChoice } from './SourceChoice';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({ addListener: () => () => undefined, isFocused: () => true }),
  useIsFocused: () => true,
}));

test('documents that are tapped quickly are all chosen, also when a busy phone reports the taps at once', async () => {
  const source: DocumentSource<Doc, DocumentFilter> = {
    title: 'select_requisitions',
    searchPlaceholder: 'search_order_no',
    load: async () => success({ data: ['A', 'B', 'C'].map((order_no) => ({ id: order_no, order_no }) as Doc) }),
    initialFilter: emptyFilter,
    toQuery: () => ({}),
    dateTypes: [],
    filters: [],
    time: () => '',
    cardRows: ({ order_no }) => [['order_no', order_no]],
  };
  render(
    <Root>
      <SourcesChoice source={source} filter={emptyFilter} chosen={[]} onConfirm={jest.fn()} onUnchanged={jest.fn()} />
    </Root>,
  );
  const boxes = await screen.findAllByRole('checkbox');
  await act(async () => boxes.forEach((box) => fireEvent.press(box)));
  expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(3);
});
