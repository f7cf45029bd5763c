import { soon } from '@/components/soon';
import type { CustomerInfo } from '@/core/records/customer';

export const BalanceRecord = soon<{ id: string }>();
export const CustomerConsumeRecord = soon<{ id: string }>();
export const CustomerCouponRecord = soon<{ id: string; cb?: () => void }>();
export const GiftRecord = soon<{ id: string }>();
export const GiveCoupon = soon<{ customer_id: string; customerInfo: CustomerInfo; onRefresh?: () => void }>();
