// Dishes that were chosen and not sent yet: this phone keeps them for each order, until it is sent or paid.
import { draftFile } from '@/core/drafts';
import { processError } from '@/core/journal/report';
import { type CartOrder, INIT_ORDER } from '@/core/store/carts';
import { files } from '@/platform/files';
import { oneTabAtATime, tellTabs } from '@/platform/tabs';

const KEPT = 'TOVI_APP_TABLE_CARTS';
type Carts = Map<string, CartOrder>;
async function read(file: string): Promise<Carts> {
  try {
    return new Map(JSON.parse((await files.read(file)) || '[]') as [string, CartOrder][]);
  } catch {
    return new Map(); // a text that was cut off
  }
}
/** A read sees the last write, and no write undoes another. */
let queue: Promise<unknown> = Promise.resolve();
const inTurn = <T>(work: () => Promise<T>): Promise<T> => {
  const result = queue.then(work);
  queue = result.catch(() => undefined);
  return result;
};
const change = (rule: (carts: Carts) => void): Promise<void> => {
  const file = draftFile(KEPT); // those of another store, and of a colleague on the same phone, are others
  return inTurn(() =>
    oneTabAtATime(KEPT, async () => {
      const carts = await read(file);
      rule(carts);
      await (carts.size ? files.write(file, JSON.stringify([...carts])) : files.remove(file));
    }),
  ).catch((error: unknown) => processError(error, KEPT));
};
// A browser tells another tab late of what it keeps: the dishes themselves go along with the news.
const newsOf = (orderId: string) => `${KEPT} ${orderId} `;
const tellOf = (orderId: string, order: CartOrder) => tellTabs(newsOf(orderId) + JSON.stringify(order));
/** The dishes of this order, as another tab has them now. */
export const heardOf = (orderId: string, what: string): CartOrder | undefined =>
  what.startsWith(newsOf(orderId)) ? (JSON.parse(what.slice(newsOf(orderId).length)) as CartOrder) : undefined;

/** Without dishes there is nothing to keep. */
export async function setStoreShoppingCart(orderId: string | undefined, order: CartOrder): Promise<void> {
  if (!orderId) return;
  await change((carts) => {
    if (order.detail_list.length) carts.set(orderId, order);
    else carts.delete(orderId);
  });
  tellOf(orderId, order);
}
/** Those of this store, by order. */
export async function getAllStoreShoppingCart(): Promise<ReadonlyMap<string, { order: CartOrder }>> {
  const file = draftFile(KEPT);
  const carts = await inTurn(() => read(file));
  return new Map([...carts].map(([id, order]) => [id, { order }]));
}
export const getStoreShoppingCart = async (orderId: string): Promise<{ order: CartOrder } | undefined> =>
  (await getAllStoreShoppingCart()).get(orderId);
export async function deleteStoreShoppingCart(orderId: string): Promise<void> {
  await change((carts) => carts.delete(orderId));
  tellOf(orderId, { ...INIT_ORDER, id: orderId });
}
