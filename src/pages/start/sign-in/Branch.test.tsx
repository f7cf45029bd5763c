import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, waitFor } from '@testing-library/react-native';
import { container } from '@/core/navigation';
import { fakeServer } from '@/core/server/fakeServer';
import { windowServer } from '@/core/server/header';
import { store } from '@/core/store';
import { login, nobody } from '@/core/store/user';
import { delay } from '@/core/wait';
import { Branch } from './Branch';

const merchantOf = (id: string) => ({ id, merchant_id: id, merchant_name: id });
const Stack = createNativeStackNavigator();
const OtherMerchant = () => <Branch merchant={merchantOf('other')} />;
const Payment = () => null;

test('a page that a notice opens while another merchant is entered works for the own one', async () => {
  store.dispatch(login({ ...nobody, access_token: 'a', merchant: merchantOf('own'), branch: { id: '7', name: '店' } }));
  fakeServer({
    'location_and_location_zones/staff.json': { data: { location_list: [{ id: '9', name: '店' }] } },
    'staffs/current_permissions.json': () => delay(50),
  });
  render(
    <NavigationContainer ref={container}>
      <Stack.Navigator>
        <Stack.Screen name="branch" component={OtherMerchant} />
        <Stack.Screen name="settleOrder" component={Payment} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  const { header } = windowServer.clientConfig;
  await waitFor(() => expect(header.merchantId).toBe('other'));
  act(() => container.navigate('settleOrder'));
  await act(() => delay(200));
  expect([header.merchantId, store.getState().user.merchant?.id]).toEqual(['own', 'own']);
});
