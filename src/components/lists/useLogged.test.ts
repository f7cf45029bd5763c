import { renderHook } from '@testing-library/react-native';
import { systemLog } from '@/core/journal/systemLog';
import { fail, type Refusal, success } from '@/core/server/http';
import { asIs } from '@/core/texts';
import { useLogged } from './useLogged';

jest.mock('@/core/journal/systemLog');
const [list, what] = [asIs('单据列表'), asIs('单据')];
const lost: Refusal = { lost: true };

test.each<[name: string, refused: true | undefined, answers: (Refusal | undefined)[], told: number[]]>([
  ['once, with the first page that comes', undefined, [lost, { errors: '无权' }, undefined, undefined], [0, 0, 1, 1]],
  ['also after a refusal, where a list says so', true, [lost, { errors: '无权' }, undefined], [0, 1, 1]],
])('a look is told %s', async (_, refused, answers, told) => {
  jest.mocked(systemLog).mockClear();
  const find = (why?: Refusal) => Promise.resolve(why ? fail<string[]>(why) : success({ data: [] as string[] }));
  const { result } = renderHook(() => useLogged({ list, what, refused }, find));
  const counts: number[] = [];
  for (const answer of answers) {
    await result.current(answer);
    counts.push(jest.mocked(systemLog).mock.calls.length);
  }
  expect(counts).toEqual(told);
});
