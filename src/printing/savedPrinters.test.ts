import { closeSQLite } from '@/core/database';
import {
  getPrinterConfigList,
  keepLinked,
  kindItem,
  kindsOf,
  kindsText,
  type PrinterKind,
  savedPrinters,
  savePrinter,
  searchBillPrinters,
} from './savedPrinters';

afterEach(closeSQLite);
const save = (id: string, connected: boolean, kinds: readonly PrinterKind[], link_type = 'BLUETOOTH') =>
  savePrinter({
    id,
    name: id,
    link_type,
    connected,
    printer_kind_format: kindsText(kinds.map(kindItem)),
    created_at: `2026-12-24 08:00:0${id}`,
  });
const ids = (rows: readonly { id: string }[]) => rows.map(({ id }) => id).join('');

test('a job gets the linked printers of its use; receipts go to all', async () => {
  await save('1', true, ['LABEL_PRINTER', 'PRICE_PRINTER', 'LABEL_PRINTER']);
  await save('2', false, ['BILL_PRINTER']);
  await save('3', true, ['PRICE_PRINTER'], 'BLUETOOTH_CLASSIC');
  await save('4', true, []);
  await savePrinter({ id: '5', name: '5', connected: true, printer_kind_format: "[{'printer_kind':'LAB" });
  expect(ids(await getPrinterConfigList())).toBe('5134');
  expect(ids(await getPrinterConfigList('LABEL_PRINTER'))).toBe('11');
  expect(await getPrinterConfigList('PRICE_PRINTER')).toMatchObject([
    { id: '1', printer_kind: 'PRICE_PRINTER' },
    { id: '3', printer_kind: 'PRICE_PRINTER', order_source: 'POS' },
  ]);
  expect(ids(await getPrinterConfigList('PRICE_PRINTER', 'BLUETOOTH_CLASSIC'))).toBe('3');
  expect(await getPrinterConfigList('BILL_PRINTER')).toEqual([]);
  expect(ids(await searchBillPrinters())).toBe('2');
  await keepLinked('2', true);
  expect(ids(await getPrinterConfigList('BILL_PRINTER'))).toBe('2');
});
test('the list of uses is kept as the table has always had it', async () => {
  const text =
    "[{'printer_kind':'PRICE_PRINTER','order_source':'POS','auto_print_amount':1,'total_printer_amount':1,'detail_printer_amount':1,'product_tag_list':[]}]";
  expect(kindsText([kindItem('PRICE_PRINTER')])).toBe(text);
  expect(kindsOf({ printer_kind_format: text })).toEqual([kindItem('PRICE_PRINTER')]);
});
test('a printer that was deleted while it was being linked stays deleted', async () => {
  await keepLinked('gone', true);
  expect(await savedPrinters()).toEqual([]);
});
