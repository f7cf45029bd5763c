import type { StoreChannelVariant } from '../api';
import { soon } from '@/components/soon';

/** A channel as the routes name it. */
export type ChannelSource = 'pos' | 'miniProgram' | 'platform';
export const LocationProduct = soon<{ wish?: string }>();
export const LocationProductSearch = soon<{ source?: ChannelSource; location?: { id: string; name: string } }>();
interface Detail {
  productId: string;
  source: ChannelSource;
  locationId: string;
  isHeadquarter?: boolean;
  /** Already at hand. */
  product?: StoreChannelVariant;
  /** What was saved last. */
  callback?: (variant: StoreChannelVariant) => void;
}
export const ProductDetail = soon<Detail>();
export const ProductSpecification = soon<Detail & { productName?: string }>();
