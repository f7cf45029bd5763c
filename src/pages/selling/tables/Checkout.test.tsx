import { NavigationContainer, type ParamListBase } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { scanCode } from '@/components/scan/scanCode';
import { EventBus, EventBusEvent } from '@/core/eventBus';
import { fakeServer } from '@/core/server/fakeServer';
import { Text } from '@/kit';
import { Root } from '@/kit/Root';
import { Checkout } from './Checkout';

jest.mock('@/components/scan/scanCode');
const Stack = createNativeStackNavigator<ParamListBase>();

beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false })); // React draws without `act`
test('a code is scanned while the bill is read again, for a colleague has changed an order: it still pays', async () => {
  const bill = { id: '7', total_sale_money: 10, order_payable_money: 10 };
  const reads: ((answer: object) => void)[] = [];
  const calls = fakeServer({
    'checkouts/7/payment_by_order.json': () => new Promise((resolve) => reads.push(resolve)),
    'checkouts/7/submit_for_update_order.json': { data: null },
  });
  jest.mocked(scanCode).mockImplementation(async () => {
    EventBus.emit(EventBusEvent.DINE_ORDER_UPDATE, { message_type: 'UPDATE', order_id: '7' } as never);
    return '130000000000000000';
  });
  render(
    <Root>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="overBooking/Checkout">{() => <Checkout checkoutInfo={bill} />}</Stack.Screen>
          <Stack.Screen name="overBookingMain">{() => <Text>桌台</Text>}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Root>,
  );
  fireEvent.press(await screen.findByRole('button', { name: '立即支付' }));
  await waitFor(() => expect(reads).toHaveLength(1));
  await new Promise(setImmediate);
  reads[0]?.({ data: bill });
  await screen.findByText('桌台');
  expect(calls.at(-1)?.body).toMatchObject({ barcode: '130000000000000000' });
});
