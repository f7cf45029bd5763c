import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { setUserPermissionList } from '@/core/rights/permission';
import { fakeServer, NO_ANSWER } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { changeNetStatus } from '@/core/store/system';
import { OrderDetail } from './OrderDetail';

jest.mock('@/core/navigation', () => ({ useAppNavigation: () => ({}), useOnReturn: () => undefined }));
jest.mock('@react-navigation/native', () => ({
  useIsFocused: () => true,
  useNavigation: () => ({ isFocused: () => true }),
}));

const wakeUp = () => {
  AppState.currentState = 'active';
  act(() => jest.mocked(AppState.addEventListener).mock.calls.forEach(([, listener]) => listener('active')));
};
const comeBackToNetwork = () => {
  for (const isOnline of [false, true]) act(() => void store.dispatch(changeNetStatus(isOnline)));
};
test.each([
  ['the phone is picked up', wakeUp],
  ['its network is back', comeBackToNetwork],
])('an order that was cancelled meanwhile says so when %s, also if the first answer gets lost', async (_, event) => {
  setUserPermissionList(['PERMISSION_ORDER_THIRD_PLATFORM@QUERY']);
  const order = (status_mix: string) => ({ data: { id: '7', order_list_type: 'SOURCE_THIRD', status_mix } });
  fakeServer({ 'orders/7/simple.json': order('THIRD_FULFILLMENT_ACCEPTED') });
  render(<OrderDetail orderId="7" />);
  await screen.findAllByText('已接单');
  let reads = 0;
  fakeServer({ 'orders/7/simple.json': () => (reads++ ? order('THIRD_FINANCIAL_CANCELED') : NO_ANSWER) });
  event();
  await screen.findAllByText('已取消', {}, { timeout: 3000 });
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
