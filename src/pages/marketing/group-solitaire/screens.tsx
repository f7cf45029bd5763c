import { soon } from '@/components/soon';
import type { Named } from '../coupons/coupon';
import type { SolitaireRecord } from './solitaire';

export { AddGroupReply } from './form';
export { SetProductSpecificate } from './specifications';
export const GroupReply = soon();
export const SelectSyncTags = soon<{ selectSyncTagsList?: readonly Named[]; onComplete: (chosen: Named[]) => void }>();
export const GroupReplyData = soon<{ id: string }>();
export const ShareGroupReplyInfo = soon<{ dataInfoSource: SolitaireRecord; groupReplyId: string }>();
