import { act, renderHook } from '@testing-library/react-native';
import { type ApiResult, success } from '@/core/server/http';
import { useNewest } from './useNewest';

jest.mock('@/core/navigation', () => ({ useReturn: jest.fn() }));

test('an answer that was overtaken changes nothing', async () => {
  const answers: ((state: string) => void)[] = [];
  const read = () =>
    new Promise<ApiResult<{ state: string }>>((done) => answers.push((state) => done(success({ data: { state } }))));
  const { result } = renderHook(() => useNewest({ state: 'unpaid' }, read));
  await act(async () => {
    void result.current.again();
    void result.current.again();
    answers[1]?.('paid');
  });
  await act(async () => answers[0]?.('unpaid'));
  expect(result.current.now.state).toBe('paid');
  await act(async () => void result.current.again());
  await act(async () => {
    result.current.change({ state: 'refunded' });
    answers[2]?.('paid');
  });
  expect(result.current.now.state).toBe('refunded');
});
