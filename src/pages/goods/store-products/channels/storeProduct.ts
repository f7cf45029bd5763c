// What a store asks for a product in one channel, as its page holds it.
import type { Decimal } from '@/core/numbers';
import type { StoreVariant } from '@/pages/goods/catalogue';

export interface Variant extends StoreVariant {
  name: string;
  price: Decimal;
  /** What the headquarters asks, and between what the store may choose. */
  chain?: Decimal;
  lowest?: Decimal;
  highest?: Decimal;
  /** Of which its stock is counted. */
  item?: string;
}

export interface StoreProduct {
  /** Which product, and where it is sold. */
  of: string;
  name: string;
  picture?: string;
  /** The variant in sight. */
  shown: string;
  ids: readonly string[];
  variants: Readonly<Record<string, Variant>>;
  /** As the server has them: prices that were meant otherwise come back from here. */
  loaded: Readonly<Record<string, Variant>>;
  stock: Readonly<Record<string, Decimal>>;
  /** What a shop adds to the number of sold ones; absent: it shows none. */
  sales?: Decimal;
}
