import { screen } from '@testing-library/react-native';
import { readLayers } from '@/core/overlay';
import { fakeServer } from '@/core/server/fakeServer';
import { success } from '@/core/server/http';
import { store } from '@/core/store';
import { login, nobody, type SignedInUser } from '@/core/store/user';
import { startApp } from '../testing/app';
import { sample } from '../testing/sample';
import { auditSeveral } from './auditSeveral';

beforeEach(() => startApp(sample));

const userDetails = { id: '1', username: 'shen', full_name: '', phone: '' };
const person: SignedInUser = { ...nobody, access_token: 'a', branch: { id: '1', name: '' }, userDetails };
/** Audits two documents. Before the service tells the result, this user is at work. */
function auditBefore(next: SignedInUser): Promise<boolean> {
  store.dispatch(login(person));
  fakeServer({
    'async_tasks/5.json': () => {
      store.dispatch(login(next));
      return { data: { task_percent: 100, memo: 'N1：审核成功<br/>N2：审核失败，库存不足' } };
    },
  });
  const run = auditSeveral({ call: async () => success({ data: '5' }), appLog: '' });
  return run([{ id: '1' }, { id: '2' }]);
}
test('a user who has entered another store meanwhile still reads the result of several audits, as the service lists it', async () => {
  void auditBefore({ ...person, branch: { id: '2', name: '' } });
  await screen.findByText(/^N1/, undefined, { timeout: 4000 });
  expect(screen.getAllByText(/^N/).map((line) => line.props.children)).toEqual([
    'N1：审核成功',
    'N2：审核失败，库存不足',
  ]);
});
test('the result of several audits is not shown to somebody else', async () => {
  await auditBefore({ ...person, userDetails: { ...userDetails, username: 'lin' } });
  expect(readLayers()).toEqual([]);
});
