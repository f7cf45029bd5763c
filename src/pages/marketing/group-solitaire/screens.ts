import { soon } from '@/components/soon';
import type { Named } from '../coupons/coupon';
import type { SolitaireGoods, SolitaireRecord } from './solitaire';

export const GroupReply = soon();
export const AddGroupReply = soon<{ groupReplyId?: string }>();
export const SelectSyncTags = soon<{ selectSyncTagsList?: readonly Named[]; onComplete: (chosen: Named[]) => void }>();
export const SetProductSpecificate = soon<{
  productList: readonly SolitaireGoods[];
  isShow?: boolean;
  onComplete: (goods: readonly SolitaireGoods[]) => void;
}>();
export const GroupReplyData = soon<{ id: string }>();
export const ShareGroupReplyInfo = soon<{ dataInfoSource: SolitaireRecord; groupReplyId: string }>();
