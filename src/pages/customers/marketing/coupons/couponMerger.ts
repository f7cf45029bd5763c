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
/** Where one has chosen "all but these" since, and the other has added to "only these", only one of both lists can stay. */
const mergerFor = (stored: WrittenCoupon, { values }: Changes<WrittenCoupon>): Merger<WrittenCoupon> =>
  stored.location_suitable_to === values.location_suitable_to && stored.productRange === values.productRange
    ? listMerger
    : { merge: mergeChanges, hasConflicts };
export const couponMerger: Merger<WrittenCoupon> = {
  merge: (stored, changes) => mergerFor(stored, changes).merge(stored, changes),
  hasConflicts: (stored, changes) => mergerFor(stored, changes).hasConflicts(stored, changes),
};
