// A supplier in the shape in which its form works with it.
import { isAlike } from '@/core/equal';
import { bignumber, type Decimal, dividedBy, times } from '@/core/numbers';
import { plainText } from '@/core/texts/plainText';
import {
  type Changes,
  changesIn,
  keyBy,
  mergeAsFields,
  mergeChosen,
  type Merger,
  valuesOf,
} from '@/machines/forms/merge';
import type { Supplier, SupplierAccount } from './api';

/** A supplier as it is written: the tax rate in percent. */
export interface WrittenSupplier extends Omit<Supplier, 'tax_rate'> {
  tax_rate: Decimal;
  /** The store that a new one is for. */
  create_location_id?: string;
}
export const writtenSupplierOf = ({ tax_rate, ...supplier }: Supplier): WrittenSupplier => ({
  ...supplier,
  active_is: supplier.active_is ?? true, // unless somebody has said otherwise
  // Without a rate, that of the item counts. A rate of 0 would replace it.
  tax_rate: plainText(tax_rate) && times(tax_rate, 100),
});
export const supplierBody = ({
  tax_rate,
  type_id,
  supplier_image_list: pictures,
  ...entry
}: WrittenSupplier): Supplier => ({
  ...entry,
  tax_rate: tax_rate === '' ? null : bignumber(dividedBy(tax_rate, 100)),
  type_id: type_id ?? null,
  supplier_image_id_list: (pictures ?? []).map(({ id = '' }) => id),
});

const accountsOf = ({ supplier_account_list: accounts }: WrittenSupplier) => accounts ?? [];
const merger = mergeAsFields(
  (supplier: WrittenSupplier) => ({
    ...supplier,
    supplier_account_list: keyBy(accountsOf(supplier), ({ id }, at) => id || `new ${at}`),
  }),
  (merged): WrittenSupplier => ({ ...merged, supplier_account_list: valuesOf(merged.supplier_account_list) }),
  mergeChosen(['supplier_image_list']),
);
const hasSameContent = (a: SupplierAccount, b: SupplierAccount) =>
  (['account_name', 'account_bank', 'account_no'] as const).every((field) => isAlike(a[field], b[field]));
/** New accounts get their ids from a save, also from one whose answer got lost: then they are known by their contents. */
const withStoredIds = (stored: WrittenSupplier, changes: Changes<WrittenSupplier>) =>
  changesIn(changes, (supplier) => ({
    ...supplier,
    supplier_account_list: accountsOf(supplier).map((account) =>
      account.id ? account : (accountsOf(stored).find((one) => hasSameContent(one, account)) ?? account),
    ),
  }));
/** Two people change one supplier: a change of one account or picture keeps what a colleague has saved for another. */
export const supplierMerger: Merger<WrittenSupplier> = {
  merge: (stored, changes) => merger.merge(stored, withStoredIds(stored, changes)),
  hasConflicts: (stored, changes) => merger.hasConflicts(stored, withStoredIds(stored, changes)),
};
