import { act, renderHook } from '@testing-library/react-native';
import { Toast } from '@/core/overlay';
import { fakeServer } from '@/core/server/fakeServer';
import { useDepositChoice } from './useDepositChoice';

test('whoever types an amount reads that its gifts could not be looked up', async () => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });
  const toast = jest.spyOn(Toast, 'fail');
  fakeServer({ 'gift_deposits/v3/customize.json': () => undefined });
  const { result } = renderHook(() => useDepositChoice({ id: 'k', customer_id: 'c' }));
  act(() => result.current.typeAmount('350'));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(toast).toHaveBeenCalledWith('查询储值活动超时');
  jest.useRealTimers();
});
test('a store whose gifts are refused gives none, and deposits at the first press', async () => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });
  fakeServer({ 'gift_deposits/v3/customize.json': { status: 403 } });
  const { result } = renderHook(() => useDepositChoice({ id: 'k', customer_id: 'c' }));
  act(() => result.current.typeAmount('350'));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  await act(async () => expect(await result.current.settleChoice()).toMatchObject({ amount: '350', gifts: [] }));
  jest.useRealTimers();
});
