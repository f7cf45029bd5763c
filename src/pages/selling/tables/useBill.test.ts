import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeServer } from '@/core/server/fakeServer';
import { delay } from '@/core/wait';
import { useBill } from './useBill';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual<object>('@react-navigation/native'),
  useNavigation: () => ({ isFocused: () => true, addListener: () => () => undefined }),
}));
beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });
  AppState.currentState = 'active';
});
afterEach(() => jest.useRealTimers());

test.each([
  ['the bill is shown', { data: [{ id: '1', detail_list: [] }] }, { isRead: true }],
  ['if it fails, the user reads why', undefined, { isRead: false, why: expect.any(String) as string }],
])('an order is read every ten seconds, and each answer takes twelve: %s', async (_, answer, expected) => {
  fakeServer({ 'download_orders.json': () => delay(12_000, answer) });
  const { result } = renderHook(() => useBill({ id: '1' }));
  await act(() => jest.advanceTimersByTimeAsync(35_000));
  expect(result.current).toMatchObject(expected);
});
