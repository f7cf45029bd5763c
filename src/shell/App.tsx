import './texts';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { container } from '@/core/navigation';
import { Root } from '@/kit/Root';
import { addressesOf } from './address';
import { routes } from './routes';
import { screenOf } from './screens';
export { start } from './start';

const Stack = createNativeStackNavigator<Record<string, object | undefined>>();
// Made once: the navigator does not read hundreds of screens again at each redraw.
const screens = Object.entries(routes).map(([name, load]) => (
  <Stack.Screen key={name} name={name} getComponent={screenOf(load)} />
));
const { linking, keepStack } = addressesOf(routes, 'main');

export const App = () => (
  <Root>
    <NavigationContainer ref={container} linking={linking} onStateChange={keepStack} documentTitle={{ enabled: false }}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>{screens}</Stack.Navigator>
    </NavigationContainer>
  </Root>
);
