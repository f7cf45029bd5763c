import type { Change, Choice } from '@/components/types';
import { openScreen } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import type { User } from '@/core/rights/user';
import { allRows, fail, rowsIn } from '@/core/server/http';
import { t, type TextKey } from '@/core/texts';
import { delay } from '@/core/wait';
import type { ChosenRow, RowKind } from '@/machines/forms/description';
import { getChainStaff, getLocationWarehouse } from '@/machines/pickers/api';
import {
  chooseStaff,
  chooseStore,
  chooseSupplier,
  chooseWarehouse,
  editAttachments,
  type StorePage,
} from '@/machines/pickers/choose';
import type { Doc, Line, LineList, Refreshed } from '../description';
import { linesOf, withLines } from '../lines/lines';
import { dayOf } from './dates';

// Name the record where a row is used, `dayRow<Order>(…)`: the compiler needs many seconds to guess it.

/** What a kind can add to a ready row, or change in it. */
type Overrides<D> = Partial<Omit<ChosenRow<D>, 'field' | 'label' | 'kind' | 'getValue' | 'choose'>>;
/** A row that opens a choice; `change` is the kind's rule for the answer. */
export const chooseAndApply =
  <D, A>(
    choose: (doc: D, user: User) => Promise<A | undefined>,
    change: (doc: D, answer: A) => D | string,
  ): ChosenRow<D>['choose'] =>
  async (doc, user): Promise<Change<D> | undefined> => {
    const answer = await choose(doc, user);
    return answer === undefined ? undefined : (current) => change(current, answer);
  };
/** The same row, but after the choice `rule` changes more of the document: it gets the new one and the one before. */
export const followedBy = <D>(row: ChosenRow<D>, rule: (next: D, before: D) => D): ChosenRow<D> => ({
  ...row,
  choose: async (doc, user) => {
    const change = await row.choose(doc, user);
    return (
      change &&
      ((current) => {
        const next = change(current);
        return typeof next === 'string' ? next : rule(next, current);
      })
    );
  },
});
const withFields = <D>(doc: D, fields: object): D => ({ ...doc, ...fields });

/** The question before a choice that empties the document, if it holds something. */
export const clearQuestion =
  <D>(holds: (doc: D) => boolean, question?: TextKey) =>
  (doc: D): string | undefined => {
    if (!holds(doc)) return undefined;
    return question
      ? t(question)
      : `${t('existing_products_need_to_clear')}\n${t('do_you_confirm_clear_selected_data')}`;
  };

interface InStore extends Doc {
  location_id: string;
  location_name: string;
}
/** A region has no store of its own. */
export const ownStore = ({ workplace, locationId: id, locationName: name }: User): Choice =>
  workplace === 'LOCATIONZONE' ? { id: '', name: '' } : { id, name };

interface StoreRow<D> extends Overrides<D> {
  label: TextKey;
  appLog: string;
  create(user: User, now: Date, store: Choice): D;
  hasGoods(doc: D): boolean; // then the user is asked before the document starts over
  removalQuestion?: TextKey; // asked before the goods are removed; absent: the usual question
  professional?: true; // only stores that run the supply chain themselves
  marked?: true; // the choice page shows the present one
  sameStoreClears?: true; // the document also starts over when the same store is chosen again
  page?: StorePage;
}
/** The store that the document belongs to. For another one, the document starts over. */
export const storeRow = <D extends InStore>({
  create,
  hasGoods,
  removalQuestion,
  professional,
  marked,
  sameStoreClears,
  page,
  ...row
}: StoreRow<D>): ChosenRow<D> => ({
  kind: 'choose',
  required: true,
  getValue: (doc) => doc.location_name,
  question: clearQuestion((doc) => Boolean(doc.location_id) && hasGoods(doc), removalQuestion),
  choose: async ({ location_id: id, location_name: name }, user) => {
    const options = { showCloseTag: true, chain_professional_is: professional ?? false };
    const store = await chooseStore(marked ? { ...options, selected: { id, name } } : options, page);
    if (!store || (store.id === id && !sameStoreClears)) return undefined;
    const newDoc = create(user, new Date(), store);
    return () => newDoc;
  },
  ...row,
});
/** For choices that depend on a store: that has to be chosen first. */
export const ofStore = <D extends Doc>(row: ChosenRow<D>, store: keyof D & string = 'location_id'): ChosenRow<D> => ({
  ...row,
  choose: async (doc, user) => (doc[store] ? row.choose(doc, user) : void Toast.fail(t('select_store_first'))),
});
/** Choosing a supplier, also the same one again, removes the goods. `resets`: what other fields get then. */
export const supplierRow = <D extends InStore & { supplier_id: string; supplier_name: string }, L extends Line>(
  log: string,
  lines: LineList<D, L>,
  resets: Partial<D>,
): ChosenRow<D> =>
  ofStore({
    label: 'supplier',
    appLog: log,
    kind: 'choose',
    required: true,
    getValue: (doc) => doc.supplier_name,
    question: clearQuestion((doc) => linesOf(lines, doc).length > 0),
    choose: chooseAndApply(
      ({ location_id, supplier_id, supplier_name }) =>
        chooseSupplier({ locationId: location_id, selected: { id: supplier_id, name: supplier_name } }),
      (doc, { id, name }) => withLines(lines, { ...doc, ...resets, supplier_id: id, supplier_name: name }, []),
    ),
  });
export const dayRow = <D extends Doc>(
  label: TextKey,
  field: keyof D & string,
  overrides: Overrides<D> & { canClear?: true } = {},
): RowKind<D> => ({
  label,
  kind: 'date',
  getValue: (doc) => dayOf(doc[field] as string | undefined),
  setValue: (doc: D, date: string) =>
    date === dayOf(doc[field] as string | undefined) ? doc : withFields(doc, { [field]: date }),
  ...overrides,
});
/**
 * `side`: "" for a document of one warehouse, "in_" or "out_" for one of two. `store`: the field with the warehouse's
 * store.
 */
export const warehouseRow = <D extends Doc>(
  label: TextKey,
  side: '' | 'in_' | 'out_',
  store: keyof D & string,
  overrides: Overrides<D> = {},
): ChosenRow<D> =>
  ofStore(
    {
      label,
      kind: 'choose',
      getValue: (doc) => doc[`${side}storehouse_name` as keyof D] as string | undefined,
      choose: chooseAndApply(
        (doc) =>
          chooseWarehouse({
            locationId: doc[store] as string | undefined,
            storehouseNum: doc[`${side}storehouse_num` as keyof D] as number | undefined,
            filterNoPermission: true,
          }),
        (doc, warehouse) =>
          withFields(doc, {
            [`${side}storehouse_num`]: warehouse.storehouse_num,
            [`${side}storehouse_name`]: warehouse.storehouse_name,
          }),
      ),
      ...overrides,
    },
    store,
  );
/** `setting`: makes the row required where the chain wants it; absent: it never is. */
export const salesmanRow = <D extends Doc>(
  store: keyof D & string,
  setting?: 'staff_required_purchase' | 'staff_required_inventory',
  overrides: Overrides<D> = {},
): ChosenRow<D> => ({
  label: 'salesman',
  kind: 'choose',
  placeholder: 'please_select_salesman',
  required: (_, user) => Boolean(setting && user.settings[setting]),
  getValue: (doc) => (doc.salesman_gone ? undefined : doc.salesman_staff_name),
  choose: chooseAndApply(
    (doc) =>
      chooseStaff({
        query: { location_id_list: doc[store] },
        selected: { id: doc.salesman_staff_id },
      }),
    (doc, staff) =>
      withFields(doc, { salesman_staff_id: staff.id, salesman_staff_name: staff.full_name, salesman_gone: false }),
  ),
  clear: (doc) => withFields(doc, { salesman_staff_id: '', salesman_staff_name: '' }),
  ...overrides,
});
/** For `page.refresh`: whoever has left the store is not shown as its salesperson; the document keeps the old one. */
export const refreshSalesman =
  <D extends Doc>(store: keyof D & string) =>
  async (doc: D): Promise<Refreshed<D>> => {
    if (!doc.salesman_staff_id) return { applyTo: (current) => current };
    const response = await allRows((page) => getChainStaff({ ...page, location_id_list: String(doc[store]) }));
    const salesman_gone = response.isSuccess() && !rowsIn(response).some(({ id }) => id === doc.salesman_staff_id);
    return {
      applyTo: (current) =>
        current.salesman_staff_id === doc.salesman_staff_id ? { ...current, salesman_gone } : current,
    };
  };
export const memoRow = <D extends Doc>(): RowKind<D> => ({
  label: 'remark_explain',
  kind: 'text',
  multiline: true,
  placeholder: 'please_input_remark',
  getValue: (doc) => doc.memo,
  setValue: (doc: D, memo: string) => withFields(doc, { memo }),
});
export const attachmentRow = <D extends Doc>(): RowKind<D> => ({
  label: 'upload_attachment',
  kind: 'choose',
  getValue: (doc) => String(doc.order_attachment_list?.length ?? 0),
  choose: chooseAndApply(
    (doc) => editAttachments({ outImages: doc.order_attachment_list ?? [] }),
    (doc, attachments) => withFields(doc, { order_attachment_list: attachments }),
  ),
  showDetails: (doc) =>
    openScreen('addInternalApplyOrderAttachment', {
      outImages: doc.order_attachment_list,
      outEnableEdit: false,
      outShowUpload: false,
    }),
  detailsLink: 'look_at',
});
/** In milliseconds: the user waits for it after choosing a store. */
const MAX_WAIT = 10_000;
/** The default warehouse of the document's store, otherwise its first. If it can't be read in time, the user chooses it. */
export const defaultWarehouse =
  <D extends Doc>(side: '' | 'in_' | 'out_', store: keyof D & string) =>
  async (doc: D): Promise<Partial<D>> => {
    const location_id_list = [String(doc[store] ?? '')];
    if (!location_id_list[0]) return {};
    const call = getLocationWarehouse({
      offset: 0,
      limit: 1000,
      active_is: true,
      location_id_list,
      filter_no_permission: true, // as where another one is chosen
    });
    const response = await Promise.race([call, delay(MAX_WAIT, fail())]);
    const warehouses = rowsIn(response);
    const warehouse = warehouses.find((one) => one.default_storehouse) ?? warehouses[0];
    if (!warehouse) return {}; // a store without warehouses
    const filled = {
      [`${side}storehouse_num`]: warehouse.storehouse_num,
      [`${side}storehouse_name`]: warehouse.storehouse_name,
    };
    return filled as Partial<D>;
  };
/** The same row, but read-only. */
export const readOnlyRow = <D>(row: RowKind<D>): RowKind<D> => ({ ...row, isReadOnly: () => true }) as RowKind<D>;
