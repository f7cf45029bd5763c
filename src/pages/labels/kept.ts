// What this phone keeps for each staff member of each store: the labels and price tags to print, and the chosen template.
import AsyncStorage from '@react-native-async-storage/async-storage';
import { processError } from '@/core/journal/report';
import { store } from '@/core/store';

type Entry = 'printOrderList' | 'priceTagTemplateList' | 'printLabelList' | 'printBegun';
const owner = (): string => {
  const { location_id = '', userDetails } = store.getState().user;
  return `${location_id}${userDetails?.id ?? ''}`;
};
async function read(entry: Entry): Promise<Readonly<Record<string, unknown>>> {
  const text = await AsyncStorage.getItem(entry);
  try {
    const all: unknown = JSON.parse(text ?? '{}');
    return typeof all === 'object' && all ? (all as Record<string, unknown>) : {};
  } catch {
    return {}; // a text that was cut off
  }
}
/** A read sees the last write, and no write undoes another. */
let queue: Promise<unknown> = Promise.resolve();
const inTurn = <T>(work: () => Promise<T>): Promise<T> => {
  const result = queue.then(work);
  queue = result.catch(() => undefined);
  return result;
};
export const readOwn = (entry: Entry): Promise<unknown> => {
  const mine = owner();
  return inTurn(async () => (await read(entry))[mine]);
};
/**
 * "rule" makes the new value of the kept one, which another tab may have changed; undefined takes it away. What others
 * keep here stays. Gives what is kept now, or fails.
 */
export const changeOwn = <T>(entry: Entry, rule: (kept: unknown) => T): Promise<T> => {
  const mine = owner();
  return inTurn(async () => {
    const all = await read(entry);
    const value = rule(all[mine]);
    await AsyncStorage.setItem(entry, JSON.stringify({ ...all, [mine]: value }));
    return value;
  });
};
export async function writeOwn(entry: Entry, value: unknown): Promise<void> {
  await changeOwn(entry, () => value).catch((error: unknown) => processError(error, entry));
}
