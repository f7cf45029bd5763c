import { soon } from '@/components/soon';
import type { GroupBuying as Form, GroupBuyingRecord } from './groupBuying';

export { GroupBuying } from './list';
export const AddGroupBuying = soon<{ groupBuyid?: string; activity_type: Form['activity_type'] }>();
export const GroupBuyingData = soon<{ id: string }>();
export const ShareGroupInfo = soon<{ dataInfoSource: GroupBuyingRecord; groupBuyid: string }>();
