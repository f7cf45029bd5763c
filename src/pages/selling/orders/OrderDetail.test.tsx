import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { setUserPermissionList } from '@/core/rights/permission';
import { fakeServer } from '@/core/server/fakeServer';
import { OrderDetail } from './OrderDetail';

jest.mock('@/core/navigation', () => ({ useAppNavigation: () => ({}), useOnReturn: () => undefined }));
jest.mock('@react-navigation/native', () => ({
  useIsFocused: () => true,
  useNavigation: () => ({ isFocused: () => true }),
}));

test('an order that was cancelled while the phone slept says so when somebody goes on packing it', async () => {
  setUserPermissionList(['PERMISSION_ORDER_THIRD_PLATFORM@QUERY']);
  const answerWith = (status_mix: string) =>
    fakeServer({ 'orders/7/simple.json': { data: { id: '7', order_list_type: 'SOURCE_THIRD', status_mix } } });
  answerWith('THIRD_FULFILLMENT_ACCEPTED');
  render(<OrderDetail orderId="7" />);
  await screen.findAllByText('已接单');
  answerWith('THIRD_FINANCIAL_CANCELED');
  AppState.currentState = 'active';
  act(() => jest.mocked(AppState.addEventListener).mock.calls.forEach(([, listener]) => listener('active')));
  await screen.findAllByText('已取消');
});

test("an order says which member's card has paid it", async () => {
  setUserPermissionList(['PERMISSION_ORDER_THIRD_PLATFORM@QUERY']);
  const order_payment_list = [
    { payment_type: '余额支付', customer_card_no: '8001', paid_money: '28.5', inout_flag: true },
  ];
  fakeServer({ 'orders/8/simple.json': { data: { id: '8', order_list_type: 'SOURCE_THIRD', order_payment_list } } });
  render(<OrderDetail orderId="8" />);
  await screen.findByText('会员卡-8001');
});
