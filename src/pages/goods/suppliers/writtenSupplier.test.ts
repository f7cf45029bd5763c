import { type Supplier, supplierInit } from './api';
import { supplierBody, supplierMerger, type WrittenSupplier, writtenSupplierOf } from './writtenSupplier';

test.each<[string, Partial<Supplier>, Partial<Supplier>]>([
  ['a rate and a type', { tax_rate: 0.13, type_id: 't1' }, { tax_rate: 0.13, type_id: 't1' }],
  ['a rate of 0', { tax_rate: 0 }, { tax_rate: 0 }],
  [
    'neither of both: a rate of 0 would replace that of the item',
    { tax_rate: undefined, type_id: undefined, supplier_image_list: null },
    { tax_rate: null, type_id: null, supplier_image_id_list: [] },
  ],
  ['without a word on whether it is active, it is', { active_is: undefined }, { active_is: true }],
])('a supplier that nobody touched is sent as it was read: %s', (_, fields, expected) =>
  expect(supplierBody(writtenSupplierOf({ ...supplierInit(), ...fields }))).toMatchObject(expected),
);

const account = (id: string | number, account_no: string) => ({
  id,
  account_no,
  account_name: '',
  account_bank: '',
  bank_card_no: '',
  default_is: false,
});
const withAccounts = (...accounts: readonly ReturnType<typeof account>[]): WrittenSupplier =>
  writtenSupplierOf({ ...supplierInit(), supplier_account_list: accounts });
const [one, two] = [account('1', '111'), account('2', '222')];
test.each([
  ["a colleague's new number", [one, account(0, '333')], [account('1', '112')], '112,333'],
  ["a colleague's new account", [one, account(0, '333')], [one, two], '111,222,333'],
  [
    'an account of his own that a lost save has stored',
    [one, account(0, '333')],
    [one, account('3', '333')],
    '111,333',
  ],
  ['both new numbers of one account', [account('1', '113')], [account('1', '112')], 'asks'],
])('whoever changes the accounts of a supplier keeps %s', (_, mine, theirs, expected) => {
  const changes = { opened: withAccounts(one), values: withAccounts(...mine) };
  const stored = withAccounts(...theirs);
  const numbers = supplierMerger.merge(stored, changes).supplier_account_list.map(({ account_no }) => account_no);
  expect(supplierMerger.hasConflicts(stored, changes) ? 'asks' : numbers.join()).toBe(expected);
});
test('two people add a picture each to a supplier: both stay, and one that was taken out is gone', () => {
  const withPictures = (...ids: readonly string[]) =>
    writtenSupplierOf({ ...supplierInit(), supplier_image_list: ids.map((id) => ({ id, src: `/${id}` })) });
  const changes = { opened: withPictures('a', 'b'), values: withPictures('b', 'c') };
  expect(supplierMerger.hasConflicts(withPictures('a', 'b', 'd'), changes)).toBe(false);
  const merged = supplierMerger.merge(withPictures('a', 'b', 'd'), changes);
  expect(merged.supplier_image_list?.map(({ src }) => src)).toEqual(['/b', '/d', '/c']);
});
