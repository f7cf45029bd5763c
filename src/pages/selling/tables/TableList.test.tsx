import { NavigationContainer, type ParamListBase } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen } from '@testing-library/react-native';
import { fakeServer } from '@/core/server/fakeServer';
import { Root } from '@/kit/Root';
import { OverBookingMain } from './TableList';

jest.mock('./useOrderNews', () => ({ useOrderNews: jest.fn(), useStWssCenterTable: jest.fn() }));
const Stack = createNativeStackNavigator<ParamListBase>();

beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false })); // React draws without `act`
test('when only the orders of the tables are refused, the user reads why', async () => {
  const table = { id: '1', title: 'A01', zone_id: 'z', location_table_zone: { id: 'z' } };
  const zone = { location_zone_id: 'z', location_zone_title: '大厅', location_table_list: [table] };
  fakeServer({
    'location_tables/list_group_by_zone.json': { data: [zone] },
    'download_orders.json': { status: 400, errors: '服务繁忙' },
  });
  render(
    <Root>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="overBookingMain">{() => <OverBookingMain />}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Root>,
  );
  expect(await screen.findByText('服务繁忙')).toBeTruthy();
});
