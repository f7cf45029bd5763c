import { fireEvent, render, screen } from '@testing-library/react-native';
import { fakeServer } from '@/core/server/fakeServer';
import { Root } from '@/kit/Root';
import { AddTransferOutOrderSelectOrderForm } from './FromRequisitions';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({ dispatch: jest.fn(), addListener: () => () => undefined, isFocused: () => true }),
  useIsFocused: () => true,
}));
test('what was packed for the only requisition does not go without a question when the store voids it', async () => {
  fakeServer({
    'request_orders/generator_out.json': { data: [] },
    'request_orders/1.json': { data: { id: '1', state_code: 30, request_order_detail_list: [] } },
  });
  const onComplete = jest.fn();
  render(
    <Root>
      <AddTransferOutOrderSelectOrderForm from="7" chosen={[{ id: '1', order_no: 'YH1' }]} onComplete={onComplete} />
    </Root>,
  );
  fireEvent.press(await screen.findByRole('button', { name: '确定' }));
  await screen.findByText(/YH1.*已取消选择/);
  fireEvent.press(screen.getByRole('button', { name: '确定' }));
  await screen.findByText(/其他商品将移除/);
  expect(onComplete).not.toHaveBeenCalled();
});
