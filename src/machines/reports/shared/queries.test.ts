import { success } from '@/core/server/http';
import { dataQuery, withSums } from './queries';

const readAnswer = async (answer: object) => {
  const listQuestion = dataQuery(
    () => Promise.resolve(success(answer as { data: object[] })),
    () => ({}),
    withSums<object>,
  );
  const response = await listQuestion.send({});
  return response.isSuccess() ? response.success().data : 'failed';
};
test.each([
  ['a service may leave out both where there is nothing', {}, { rows: [], sums: undefined }],
  ['sums alone', { data: null, addition: { summary: { money: '0' } } }, { rows: [], sums: { money: '0' } }],
])('%s', async (_, answer, expected) => expect(await readAnswer(answer)).toEqual(expected));
