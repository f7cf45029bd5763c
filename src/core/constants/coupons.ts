import type { TextKey } from '../texts';

/** What a coupon does, by "discount_type". */
export const COUPON_KINDS = {
  MONEY: 'reduce_minus_coupon',
  PERCENT: 'discount_coupon',
  TRANSPORT_EXPENSES: 'freight_coupon',
  PRODUCT_EXCHANGE: 'exchange_coupon',
  PURCHASE_A_GIFT_B: 'exchange_coupon_a_b',
  FREE_PASS: 'free_pass',
  REDUCED_TO: 'coupon_reduction',
} as const satisfies Record<string, TextKey>;
export type CouponKind = keyof typeof COUPON_KINDS;
