import type { FilterGroup } from '@/components/filters';
import { COUPON_KINDS, type CouponKind } from '@/core/constants/coupons';
import type { CouponFilter } from './filters';

/** The state of templates that are given out. */
export const GIVING_OUT = 'IN_PROGRESS';
/** What the states of a template are called; one that isn't named here is given out, too. */
export const COUPON_STATES = [
  ['giving_out', GIVING_OUT],
  ['deactivated', 'NOT_ACTIVE'],
  ['expired', 'EXPIRED'],
] as const;
const KINDS = [
  ['all', 'ALL'],
  ...Object.entries(COUPON_KINDS).map(([kind, label]) => [label, kind as CouponKind] as const),
] as const;
/** What a coupon does. */
export const kindGroup = {
  kind: 'one',
  label: 'discount_template_type',
  key: 'discountType',
  options: KINDS,
} as const;
/** The filter of lists of templates. */
export const couponGroups: readonly FilterGroup<CouponFilter>[] = [
  kindGroup,
  { kind: 'many', label: 'state', key: 'stateList', options: COUPON_STATES },
  {
    kind: 'one',
    label: 'coupon_use',
    key: 'useCount',
    options: [
      ['all', 'ALL'],
      ['never_used', 'UNUSED'],
      ['used', 'USED'],
    ],
  },
];
