import { NavigationContainer, type ParamListBase } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { fakeServer } from '@/core/server/fakeServer';
import type { CartLine } from '@/core/types/sale';
import { Root } from '@/kit/Root';
import { setStoreShoppingCart } from './savedCarts';
import { OverBookingMain } from './TableList';

jest.mock('./useOrderNews', () => ({ useOrderNews: jest.fn(), useStWssCenterTable: jest.fn() }));
const Stack = createNativeStackNavigator<ParamListBase>();

const table = { id: '1', title: 'A01', zone_id: 'z', location_table_zone: { id: 'z' } };
const zone = { location_zone_id: 'z', location_zone_title: '大厅', location_table_list: [table] };
const showTables = () =>
  render(
    <Root>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="overBookingMain">{() => <OverBookingMain />}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Root>,
  );

beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false })); // React draws without `act`
test('when only the orders of the tables are refused, the user reads why', async () => {
  fakeServer({
    'location_tables/list_group_by_zone.json': { data: [zone] },
    'download_orders.json': { status: 400, errors: '服务繁忙' },
  });
  showTables();
  expect(await screen.findByText('服务繁忙')).toBeTruthy();
});
test('a dish that was chosen for an order after it had ended is decided about with the others', async () => {
  fakeServer({
    'location_tables/list_group_by_zone.json': { data: [zone] },
    'download_orders.json': { data: [] },
  });
  const chooseDishes = (...titles: string[]) =>
    setStoreShoppingCart('8', {
      detail_list: titles.map((product_title) => ({ product_title, item_qty: '1' }) as CartLine),
    });
  await chooseDishes('tea');
  showTables();
  const bar = await screen.findByText(/还有 1 道已选菜品没有下单/);
  await chooseDishes('tea', 'cake');
  fireEvent.press(bar);
  expect(await screen.findByText(/tea x1 cake x1/)).toBeTruthy();
});
