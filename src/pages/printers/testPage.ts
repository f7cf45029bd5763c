import { processError } from '@/core/journal/report';
import { Portal, Toast } from '@/core/overlay';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import { connectPrinter, type LabelSize, printLabels, printReceipt, type ReceiptItem } from '@/printing';
import { kindIn, type PrinterForm, rowOf } from './printer';

const receipt: readonly ReceiptItem[] = [
  { type: 'text', content: ['朔汀餐饮-非台位版', ''], fontSize: 'FONT_SIZE_BIG', marginBottom: 2 },
];
/** The store's labels, as far as they are known. */
function labelSize(): LabelSize {
  const { width, height } = (store.getState().system.labelPrintConfig ?? {}) as Partial<LabelSize>;
  return { width: Number(width) || 40, height: Number(height) || 30 };
}
/** By what stands in the form, saved or not. */
export async function printTestPage(values: PrinterForm): Promise<void> {
  const printer = rowOf(values);
  const prints = kindIn(values) === 'BILL_PRINTER';
  const toast = Toast.loading(t('printing_wait'));
  try {
    if (!(await connectPrinter(printer))) return;
    if (prints) await printReceipt(printer, receipt);
    else {
      const text = { type: 'text', x: 80, y: 10, content: t('pavri_retail'), fontSize: 'FONT_SIZE_BIG' } as const;
      await printLabels(printer, [{ items: [text], copies: 1 }], labelSize());
    }
  } catch (error) {
    processError(error, '打印测试页异常');
    Toast.fail(t('print_test_page_fail'), 1.5);
  } finally {
    Portal.remove(toast);
  }
}
