import type { Choice } from '@/components/types';
import type { ListFilter } from '@/machines/lists/description';

export interface ChannelFilter extends ListFilter {
  channel: string;
  category: string;
  status: string;
  location?: Choice;
}
