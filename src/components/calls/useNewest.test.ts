import { act, renderHook } from '@testing-library/react-native';
import { type ApiResult, success } from '@/core/server/http';
import { useNewest } from './useNewest';

jest.mock('@/core/navigation', () => ({ useOnReturn: jest.fn() }));

test('an answer that was overtaken changes nothing', async () => {
  const responders: ((state: string) => void)[] = [];
  const read = () =>
    new Promise<ApiResult<{ state: string }>>((resolve) =>
      responders.push((state) => resolve(success({ data: { state } }))),
    );
  const { result } = renderHook(() => useNewest({ state: 'unpaid' }, read));
  await act(async () => {
    void result.current.refresh();
    void result.current.refresh();
    responders[1]?.('paid');
  });
  await act(async () => responders[0]?.('unpaid'));
  expect(result.current.record.state).toBe('paid');
  await act(async () => void result.current.refresh());
  await act(async () => {
    result.current.change({ state: 'refunded' });
    responders[2]?.('paid');
  });
  expect(result.current.record.state).toBe('refunded');
});
