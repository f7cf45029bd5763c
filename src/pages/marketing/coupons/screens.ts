import { soon } from '@/components/soon';
import type { CouponRecord } from './record';

export const DiscountTicket = soon();
export const DiscountAnalyze = soon();
export const ClashDetail = soon<{ discount_id_list: string }>();
export const DiscountTicketSelect = soon<{
  selectedList?: readonly CouponRecord[];
  onComplete: (chosen: CouponRecord[]) => void;
}>();
