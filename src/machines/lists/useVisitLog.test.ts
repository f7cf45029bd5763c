import { renderHook } from '@testing-library/react-native';
import * as journal from '@/core/logging/systemLog';
import { type ApiResult, fail, success } from '@/core/server/http';
import { useVisitLog } from './useVisitLog';

const succeeded = success({ data: [] });
const refused: ApiResult<never[]> = fail({ errors: '无权限' });
const lost: ApiResult<never[]> = fail({ errors: '网络异常', lost: true });
test.each([
  { name: 'that came', includesRefused: undefined, answers: [succeeded, succeeded], lineCounts: [1, 1] },
  { name: 'that came, after a refusal', includesRefused: undefined, answers: [refused, succeeded], lineCounts: [0, 1] },
  {
    name: 'that was refused, where that counts',
    includesRefused: true,
    answers: [lost, refused, succeeded],
    lineCounts: [0, 1, 1],
  },
] as const)("the merchant's log gets one line for a list $name", async ({ includesRefused, answers, lineCounts }) => {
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
