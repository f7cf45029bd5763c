import type { ChannelSource } from '../channels/screens';
import { soon } from '@/components/soon';

export const ProductAllocation = soon<{
  productId: string;
  productName: string;
  source: ChannelSource;
  productList?: readonly string[];
}>();
export const ProductBatchAllocation = soon<{
  productList: readonly string[];
  source: ChannelSource;
  callback?: () => void;
}>();
