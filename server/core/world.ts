import { AsyncLocalStorage } from 'node:async_hooks';

// Each test has the whole chain to itself: the cookie "world" names its copy of the records, made from the seed at the
// first question. Without the cookie there is one world for all, as for a person who tries the app.
const current = new AsyncLocalStorage<string>();
const worlds = new Map<string, Map<object, unknown>>();

export const inWorld = <T>(name: string, work: () => T): T => current.run(name, work);
/** Records of the world that asks: `const orders = records(() => new Map<string, Order>())`, then `orders().get(id)`. */
export function records<T>(seed: () => T): () => T {
  const key = {};
  return () => {
    const name = current.getStore() ?? '';
    const world = worlds.get(name) ?? new Map<object, unknown>();
    worlds.set(name, world);
    if (!world.has(key)) world.set(key, seed());
    return world.get(key) as T;
  };
}
