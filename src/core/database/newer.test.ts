import { closeSQLite, executeSQL, executeSystemSQL, insertDataToTable, TOVI_CHAIN_PRODUCT } from '.';
import { Toast } from '../overlay';

// One file that outlives its connections.
jest.mock('expo-sqlite', () => {
  const { openDatabaseAsync } = jest.requireActual<{ openDatabaseAsync: (name: string) => Promise<object> }>(
    '../../../__mocks__/expo-sqlite',
  );
  let file: Promise<object> | undefined;
  const open = async () => Object.assign(await openDatabaseAsync(''), { closeAsync: async () => undefined });
  return { openDatabaseAsync: () => (file ??= open()) };
});

test('a database that a newer app left keeps its data and says so', async () => {
  const toast = jest.spyOn(Toast, 'warning');
  await insertDataToTable(TOVI_CHAIN_PRODUCT, [{ id: '1', title: '番茄' }]);
  await executeSystemSQL('PRAGMA user_version = 7');
  await closeSQLite();
  expect(await executeSQL(`SELECT title FROM ${TOVI_CHAIN_PRODUCT}`)).toEqual([{ title: '番茄' }]);
  expect(toast).toHaveBeenCalledTimes(1);
  expect(toast.mock.calls[0]?.[0]).toContain('7');
});
