import { soon } from '@/components/soon';
import type { Coupon, CouponKind } from './coupon';

/** An existing template, a new one of a kind, or a copy. */
export const DiscountTicketDetail = soon<{
  discount_id?: string;
  discount_type: CouponKind;
  discount_state?: string;
  isDuplication?: boolean;
  duplicateParams?: Coupon;
  onRefresh?: () => void;
}>();
