import { act, renderHook } from '@testing-library/react-native';
import { useNewHour } from './foreground';
import { store } from './store';
import { changeNetStatus } from './store/system';

test('what is read each hour waits for the network of a phone that wakes up', () => {
  jest.useFakeTimers();
  const read = jest.fn();
  renderHook(() => useNewHour(read));
  const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
  const setOnline = (isOnline: boolean) => act(() => void store.dispatch(changeNetStatus(isOnline)));
  pass(60 * 60_000);
  setOnline(false); // only now the phone has noticed it
  pass(60_000);
  expect(read).toHaveBeenCalledTimes(0);
  setOnline(true);
  pass(10_000);
  expect(read).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
