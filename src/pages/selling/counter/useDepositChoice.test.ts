import { act, renderHook } from '@testing-library/react-native';
import { fakeServer } from '@/core/server/fakeServer';
import { useDepositChoice } from './useDepositChoice';

test('gifts that could not be looked up while the amount was typed are looked up before the money is taken', async () => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });
  const gift = { gift_money: 30 };
  const answers = [undefined, { data: [gift] }];
  fakeServer({ 'gift_deposits/v3/customize.json': () => answers.shift() });
  const { result } = renderHook(() => useDepositChoice({ id: 'k', customer_id: 'c' }));
  act(() => result.current.typeAmount('350'));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect([answers.length, result.current.choice.activity]).toEqual([1, undefined]);
  await act(async () => expect(await result.current.settleChoice()).toMatchObject({ amount: '350', activity: gift }));
  expect(result.current.choice.activity).toEqual(gift);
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
