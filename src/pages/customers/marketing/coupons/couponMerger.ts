// Two people change one template: stores, customers and goods that a colleague has added or taken out meanwhile stay so.
import { type Changes, hasConflicts, mergeChanges, mergeChosen, type Merger } from '@/machines/forms/merge';
import type { WrittenCoupon } from './writtenCoupon';

const listMerger = mergeChosen<WrittenCoupon>([
  'locationList',
  'customerList',
  'customerLevelList',
  'customerTagList',
  'productTypeList',
  'productCollectionList',
  'giftProductTypeList',
]);
const SCOPES = ['location_suitable_to', 'customerRange', 'productRange'] as const;
/**
 * Where one of both has chosen another scope since, such as "only these" in place of "all", only one of both lists can
 * stay: together they would make a coupon valid in stores that one of both has left out.
 */
const mergerFor = (stored: WrittenCoupon, { opened, values }: Changes<WrittenCoupon>): Merger<WrittenCoupon> =>
  SCOPES.every((scope) => opened[scope] === stored[scope] && values[scope] === stored[scope])
    ? listMerger
    : { merge: mergeChanges, hasConflicts };
export const couponMerger: Merger<WrittenCoupon> = {
  merge: (stored, changes) => mergerFor(stored, changes).merge(stored, changes),
  hasConflicts: (stored, changes) => mergerFor(stored, changes).hasConflicts(stored, changes),
};
