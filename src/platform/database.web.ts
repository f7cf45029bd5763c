import type { Connection } from './database';

let elsewhere = false;
/** Another tab has the database: a browser gives it to one only. */
export const isElsewhere = (): boolean => elsewhere;
const held = (name: string): Promise<boolean> =>
  new Promise((done) => {
    void navigator.locks.request(`database ${name}`, { ifAvailable: true }, (lock) => {
      done(lock !== null);
      return lock ? new Promise(() => undefined) : undefined; // until the tab closes
    });
  });
export async function openConnection(name: string): Promise<Connection> {
  elsewhere = !(await held(name));
  if (elsewhere) throw new Error('The database is open in another tab');
  const { openDatabaseAsync } = await import('expo-sqlite');
  return openDatabaseAsync(name);
}
