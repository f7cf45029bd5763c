import { renderHook } from '@testing-library/react-native';
import * as journal from '@/core/journal/systemLog';
import { type ApiResult, fail, success } from '@/core/server/http';
import { useVisitLog } from './useVisitLog';

const succeeded = success({ data: [] });
const refused: ApiResult<never[]> = fail({ errors: '无权限' });
const lost: ApiResult<never[]> = fail({ errors: '网络异常', lost: true });
test.each([
  ['that came', undefined, [succeeded, succeeded], [1, 1]],
  ['that came, after a refusal', undefined, [refused, succeeded], [0, 1]],
  ['that was refused, where that counts', true, [lost, refused, succeeded], [0, 1, 1]],
] as const)("the merchant's log gets one line for a list %s", async (_, includesRefused, answers, lineCounts) => {
  const log = jest.spyOn(journal, 'systemLog').mockImplementation(() => undefined);
  log.mockClear();
  const load = jest.fn<Promise<ApiResult<never[]>>, []>();
  const title = { content: 'product_order', feature: 'product_order', includesRefused } as const;
  const { result } = renderHook(() => useVisitLog(title, load));
  for (const [index, answer] of answers.entries()) {
    load.mockResolvedValueOnce(answer);
    await result.current();
    expect(log).toHaveBeenCalledTimes(lineCounts[index] ?? 0);
  }
});
