// Dishes that were chosen and not sent yet: this phone keeps them for each order, until it is sent or paid.
import AsyncStorage from '@react-native-async-storage/async-storage';
import { processError } from '@/core/journal/report';
import { store } from '@/core/store';
import { type CartOrder, INIT_ORDER } from '@/core/store/carts';
import { oneTabAtATime, tellTabs } from '@/platform/tabs';

export const OVERBOOKING_STORE = 'OVERBOOKING_STORE';
interface Saved {
  order: CartOrder;
  /** Another store on the same phone has carts of its own. */
  place: string;
}
const placeNow = (): string => {
  const { merchant, location_id = '' } = store.getState().user;
  return `${merchant?.merchant_id ?? ''}.${location_id}`;
};
async function read(): Promise<Map<string, Saved>> {
  const text = await AsyncStorage.getItem(OVERBOOKING_STORE);
  try {
    return new Map(JSON.parse(text ?? '[]') as [string, Saved][]);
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
const change = (rule: (carts: Map<string, Saved>) => void): Promise<void> =>
  inTurn(() =>
    oneTabAtATime(OVERBOOKING_STORE, async () => {
      const carts = await read();
      rule(carts);
      await AsyncStorage.setItem(OVERBOOKING_STORE, JSON.stringify([...carts]));
    }),
  ).catch((error: unknown) => processError(error, OVERBOOKING_STORE));
// A browser tells another tab late of what it keeps: the dishes themselves go along with the news.
const newsOf = (orderId: string) => `${OVERBOOKING_STORE} ${orderId} `;
const tellOf = (orderId: string, order: CartOrder) => tellTabs(newsOf(orderId) + JSON.stringify(order));
/** The dishes of this order, as another tab has them now. */
export const heardOf = (orderId: string, what: string): CartOrder | undefined =>
  what.startsWith(newsOf(orderId)) ? (JSON.parse(what.slice(newsOf(orderId).length)) as CartOrder) : undefined;

/** Without dishes there is nothing to keep. */
export async function setStoreShoppingCart(orderId: string | undefined, order: CartOrder): Promise<void> {
  if (!orderId) return;
  const place = placeNow();
  await change((carts) => {
    if (order.detail_list.length) carts.set(orderId, { order, place });
    else carts.delete(orderId);
  });
  tellOf(orderId, order);
}
/** Those of this store, by order. */
export async function getAllStoreShoppingCart(): Promise<ReadonlyMap<string, { order: CartOrder }>> {
  const place = placeNow();
  const carts = await inTurn(read).catch(() => new Map<string, Saved>()); // a browser may keep nothing at all
  return new Map([...carts].filter(([, saved]) => saved.place === place));
}
export const getStoreShoppingCart = async (orderId: string): Promise<{ order: CartOrder } | undefined> =>
  (await getAllStoreShoppingCart()).get(orderId);
export async function deleteStoreShoppingCart(orderId: string): Promise<void> {
  await change((carts) => carts.delete(orderId));
  tellOf(orderId, { ...INIT_ORDER, id: orderId });
}
