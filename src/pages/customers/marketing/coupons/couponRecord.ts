// A coupon template as the promotion service keeps it, and the way from there to the form and back.
import { plainAmount } from '@/core/numbers';
import type { MakerFields } from '@/core/rights/recordRights';
import { dayAfter, dayOf, timeOf } from '../period';
import type { Coupon, CouponField, CouponKind, ProductRange, UsePeriod } from './coupon';
import { FIGURES, hasField } from './fields';
import { newCoupon } from './newCoupon';

type CouponFields = Omit<Coupon, 'discount_id' | 'discount_state' | 'active' | 'title' | 'productRange' | 'ticketTime'>;
interface Discount extends Partial<CouponFields> {
  discount_title: string;
  discount_type: CouponKind;
  discount_suitable_to: ProductRange;
  active_is: boolean;
  created_at?: string;
}
export interface CouponRecord {
  discount_id: string;
  discount_state?: string;
  discount: Discount;
  discount_ticket_time_list?: readonly UsePeriod[];
}

/** Fields that the record lacks are as in a new template. */
export function openCoupon(record: CouponRecord, today: string): Coupon {
  const { discount_title, discount_suitable_to, active_is, created_at: _, ...fields } = record.discount;
  const coupon = { ...newCoupon(fields.discount_type, today), ...fields };
  return {
    ...coupon,
    ...Object.fromEntries(FIGURES.map((field) => [field, plainAmount(coupon[field])])),
    discount_id: record.discount_id,
    discount_state: record.discount_state,
    active: active_is,
    title: discount_title,
    productRange: discount_suitable_to,
    ticketTime: record.discount_ticket_time_list ?? [],
  };
}
/** Fields that only the server sets. */
const SERVER_FIELDS = [
  'discount_id',
  'discount_state',
  'active',
  'create_location_id',
  'create_location_zone_id',
] as const;
/**
 * The body of a save. Only fields that count are sent, so none that depend on another choice or on a switch that is
 * off. A new template is given out at once, and says who made it.
 */
export function couponBody(coupon: Coupon, active_is: boolean, maker: MakerFields) {
  const fields = Object.entries(coupon).filter(
    ([field]) => !SERVER_FIELDS.some((serverField) => serverField === field) && hasField(coupon, field as CouponField),
  );
  const { title, productRange: _, ticketTime = [], ...rest } = Object.fromEntries(fields) as unknown as Partial<Coupon>;
  const { discount_id } = coupon;
  const discount = {
    ...rest,
    discount_title: title,
    discount_suitable_to: coupon.productRange,
    active_is: !discount_id || active_is,
    ...(discount_id ? undefined : maker),
  };
  return { ...(discount_id && { discount_id }), discount, discount_ticket_time_list: ticketTime };
}

const inAWeek = (moment: string) => `${dayAfter(moment, 7)} ${timeOf(moment)}`;
/** Each id of another platform can only belong to one template, so a copy has none. */
const NO_VOUCHERS = { meituan_ticket_id: '', tiktok_ticket_id: '', koubei_ticket_id: '', ks_ticket_id: '' };
/**
 * A new template with everything that was chosen in another. If that one has begun already, the copy begins now and, if
 * there is an end, ends in a week.
 */
export function copyOf(coupon: Coupon, now: string): Coupon {
  const emptied = Object.fromEntries(SERVER_FIELDS.map((field) => [field, undefined]));
  const dates =
    coupon.dateType === 'DATE_EXPIRED'
      ? { startDate: newCoupon(coupon.discount_type, dayOf(now)).startDate, endDate: '' }
      : coupon.startDate < now && { startDate: now, endDate: coupon.endDate && inAWeek(now) };
  return { ...coupon, ...emptied, ...dates, ...NO_VOUCHERS };
}
