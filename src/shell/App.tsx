import './texts';
import { NavigationContainer } from '@react-navigation/native';
import { container } from '@/core/navigation';
import { store } from '@/core/store';
import { changeCurrPath } from '@/core/store/system';
import { Root } from '@/kit/Root';
import { createScreenStack, screenLayout } from '@/platform/screenStack';
import { addressesOf } from '@/shell/linking';
import { onNavigatorReady } from './backgroundWork';
import { firstRoute, rememberFirstRoute } from './initApp';
import { routes } from './routes';
import { screenOf } from './screens';
export { initApp } from './initApp';

const Stack = createScreenStack<Record<string, object | undefined>>();
// Made once: the navigator does not read hundreds of screens again at each redraw.
const screens = Object.entries(routes).map(([name, load]) => (
  <Stack.Screen key={name} name={name} getComponent={screenOf(load)} />
));
/**
 * Every screen draws its own header; pages slide in from the right on every phone, and a swipe from the edge takes them
 * back. From anywhere else, as iOS 26 would have it, a swipe would take the finger from a chart that is being read, or
 * from a picture that is moved into its frame.
 */
const screenOptions = {
  headerShown: false,
  animation: 'ios_from_right',
  gestureEnabled: true,
  fullScreenGestureEnabled: false,
} as const;
const { linking, keepStack } = addressesOf(routes, firstRoute);

const onStateChange: typeof keepStack = (state) => {
  keepStack(state);
  rememberFirstRoute(state?.routes[0]?.name);
  store.dispatch(changeCurrPath(state?.routes.at(-1)?.name ?? ''));
};
const onReady = () => {
  keepStack(container.getRootState()); // a reload may come before any change
  onNavigatorReady();
};

export const App = () => (
  <Root>
    <NavigationContainer
      ref={container}
      linking={linking}
      onReady={onReady}
      onStateChange={onStateChange}
      documentTitle={{ enabled: false }}
    >
      <Stack.Navigator initialRouteName={firstRoute()} screenOptions={screenOptions} screenLayout={screenLayout}>
        {screens}
      </Stack.Navigator>
    </NavigationContainer>
  </Root>
);
