import type { ListWish } from './kind';

export type Wish = Omit<ListWish, 'offset' | 'limit'>;
export const anything: Wish = { text: '', state: '', dateType: '', from: '', to: '', picked: {} };

/** A list's wish as text: so it stands in the address, and comes back after an operation or a reload. */
export const writeWish = (wish: Wish, keeps?: readonly string[]): string => {
  const picked = Object.entries(wish.picked).filter(([field]) => keeps?.includes(field) ?? true);
  return JSON.stringify({ ...wish, picked: Object.fromEntries(picked) });
};
export function readWish(text: string | undefined): Wish {
  try {
    return { ...anything, ...(JSON.parse(text ?? '{}') as Partial<Wish>) };
  } catch {
    return anything;
  }
}
/** How many choices narrow the list, beside the search. */
export const countWishes = ({ state, from, to, picked }: Wish): number =>
  Number(state !== '') + Number(Boolean(from && to)) + Object.values(picked).filter((chosen) => chosen?.length).length;
