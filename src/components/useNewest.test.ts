import { act, renderHook } from '@testing-library/react-native';
import { type ApiResult, success } from '@/core/server/http';
import { useNewest } from './useNewest';

jest.mock('@/core/navigation', () => ({ useReturn: jest.fn() }));

test('an answer that was overtaken changes nothing', async () => {
  const responders: ((state: string) => void)[] = [];
  const read = () =>
    new Promise<ApiResult<{ state: string }>>((resolve) =>
      responders.push((state) => resolve(success({ data: { state } }))),
    );
  const { result } = renderHook(() => useNewest({ state: 'unpaid' }, read));
  await act(async () => {
    void result.current.again();
    void result.current.again();
    responders[1]?.('paid');
  });
  await act(async () => responders[0]?.('unpaid'));
  expect(result.current.now.state).toBe('paid');
  await act(async () => void result.current.again());
  await act(async () => {
    result.current.change({ state: 'refunded' });
    responders[2]?.('paid');
  });
  expect(result.current.now.state).toBe('refunded');
});
