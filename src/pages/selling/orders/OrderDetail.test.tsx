import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { Toast } from '@/core/overlay';
import { setUserPermissionList } from '@/core/rights/permission';
import { fakeServer, NO_ANSWER } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { changeNetStatus } from '@/core/store/system';
import { delay } from '@/core/wait';
import { Root } from '@/kit/Root';
import { OrderDetail } from './OrderDetail';

jest.mock('@/printing', () => ({
  billPrint: async () => true,
  formateOnlineOrderInfo: () => ({}),
  searchBillPrinters: async () => [{}],
}));
jest.mock('@/core/navigation', () => ({ useAppNavigation: () => ({}), useOnReturn: () => undefined, container: {} }));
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
  const order = (status_mix: string, financial_status = 'PAID') => ({
    data: { id: '7', order_list_type: 'SOURCE_THIRD', fulfillment_type: 'SELF_PICK', financial_status, status_mix },
  });
  fakeServer({ 'orders/7/simple.json': order('THIRD_FULFILLMENT_ACCEPTED') });
  render(<OrderDetail orderId="7" />);
  await screen.findAllByText('已接单');
  let reads = 0;
  fakeServer({ 'orders/7/simple.json': () => (reads++ ? order('THIRD_FINANCIAL_CANCELED', 'CANCELED') : NO_ANSWER) });
  event();
  await screen.findAllByText('已取消', {}, { timeout: 3000 });
  screen.getByText(/请勿继续备货/); // whoever packs it looks at its goods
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

test('the sheet for canceling names what was not paid back before', async () => {
  setUserPermissionList(['QUERY', 'CANCEL'].map((right) => `PERMISSION_ORDER_THIRD_PLATFORM@${right}`));
  const order = {
    id: '9',
    order_list_type: 'SOURCE_THIRD',
    status: 'NORMAL',
    financial_status: 'PARTIAL_REFUND',
    fulfillment_status: 'PENDING',
    order_payable_money: '58.33',
    order_payment_list: [{ paid_money: '58.33', inout_flag: true }, { paid_money: '37.16' }],
  };
  fakeServer({ 'orders/9/simple.json': { data: order } });
  render(
    <Root>
      <OrderDetail orderId="9" />
    </Root>,
  );
  fireEvent.press(await screen.findByRole('button', { name: '更多操作' }));
  fireEvent.press(await screen.findByRole('menuitem', { name: '取消订单' }));
  await screen.findByText('￥21.17');
});

test('the receipt comes out of the printer of the phone: no error is shown when the cloud printers refuse it', async () => {
  setUserPermissionList(['PERMISSION_ORDER_PRODUCT_SCAN_CODE@QUERY']);
  const calls = fakeServer({
    'orders/9/simple.json': { data: { id: '9', order_list_type: 'FUNCTION_TYPE_SCAN' } },
    'cloud_prints/order.json': { status: 400, errors: '没有云打印机' },
  });
  const showError = jest.spyOn(Toast, 'fail');
  render(<OrderDetail orderId="9" type="scanOrder" />);
  fireEvent.press(await screen.findByLabelText('打印小票'));
  await waitFor(() => expect(calls.at(-1)?.path).toBe('cloud_prints/order.json'));
  await act(async () => delay(50));
  expect(showError).not.toHaveBeenCalled();
});
