// How a printer is found in its maker's cloud, and what it is there for.
import { SOURCES } from '@/core/constants/sources';
import { openScreen, openPicker } from '@/core/navigation';
import { success } from '@/core/server/http';
import { t, untranslated } from '@/core/texts';
import type { FormKind } from '@/machines/forms/description';
import { entries } from '@/machines/forms/entries';
import { formPage } from '@/machines/forms/FormPage';
import { pickOne } from '@/machines/pickers/choicePage';
import type { CloudPrinter, PrinterUsage } from './api';
import { asksCode, asksLabelSize, printerOf, type PrinterModel, printsLabels, usage } from './models';

export interface Width {
  label: string;
  value: string;
}
const WIDTHS: Width[] = ['58', '80'].map((value) => ({ label: `${value}mm`, value }));
const WidthPicker = pickOne<Width, Width>({
  title: 'print_width',
  load: async () => success({ data: WIDTHS }),
  text: ({ label }) => label,
  toChoice: (width) => width,
  id: ({ value }) => value,
});
export const ChoosePrintWidth = ({
  selected,
  onBack,
}: {
  selected: { id: string; name: string };
  onBack: (width: Width) => void;
}) => <WidthPicker markedId={selected.id} onComplete={onBack} />;

const SIZES = ['40*30', '50*30', '50*40', '60*40'];
const form: FormKind<CloudPrinter, { cloundPrinter: PrinterModel; onSuccess?: () => void }> = {
  title: () => t('new_printer'),
  readOnlyTitle: 'printer_details',
  load: ({ cloundPrinter }) => printerOf(cloundPrinter),
  isEditable: ({ id }) => !id, // from then on only its rules change
  cards: [
    {
      rows: [
        { label: 'printer_name', kind: 'text', field: 'name', required: true, max: 50 },
        { label: 'printer_model', kind: 'readOnly', getValue: ({ printer_model_name }) => printer_model_name },
        {
          label: 'out_printer_id',
          kind: 'text',
          field: 'out_printer_id',
          inputType: 'code',
          required: true,
          max: 50,
          placeholder: 'see_printer_label',
        },
        {
          label: 'out_printer_check_code',
          isVisible: asksCode,
          kind: 'text',
          field: 'out_printer_check_code',
          inputType: 'code',
          required: true,
          max: 50,
          placeholder: 'see_printer_label',
        },
        {
          label: 'print_width',
          isVisible: (printer) => !printsLabels(printer),
          kind: 'choose',
          appLog: '打印宽度',
          getValue: ({ width }) => `${width}mm`,
          async choose({ width }) {
            const chosen = await openPicker(
              'choosePrintWidth',
              { selected: { id: width, name: `${width}mm` } },
              'onBack',
            );
            return chosen && ((current) => ({ ...current, width: chosen.value }));
          },
        },
        {
          label: 'label_size',
          isVisible: printsLabels,
          required: asksLabelSize,
          kind: 'options',
          inSheet: true,
          options: SIZES.map((size) => [untranslated(`${size}mm`), size]),
          field: 'label_size',
        },
      ],
    },
    entries<CloudPrinter, PrinterUsage>('printer_usage', {
      title: (at) => t('printer_usage', { n: at + 1 }),
      rows: [
        {
          label: 'order_source',
          kind: 'options',
          inSheet: true,
          options: SOURCES.map(({ key, name }) => [name, key]),
          field: 'order_source',
          required: true,
        },
        { label: 'print_num', kind: 'integer', field: 'print_amount', min: '1', max: '9' },
      ],
      addLabel: 'add_printer_usage',
      create: () => ({ ...usage(''), order_source: '' }),
      fixedCount: 1,
    }),
  ],
  actions: [
    {
      label: 'next_step',
      call: async () => success({ data: true }),
      crashTitle: '选择打印规则异常',
      onDone(_, { form: { get, changeSilently }, params: { onSuccess } }) {
        const { values } = get();
        openScreen('choosePrintRule', {
          cloundPrinter: {
            ...values,
            name: values.name.trim(),
            printer_usage: values.printer_usage?.map((row) => ({ ...row, printer_kind: values.printer_kind })),
          },
          onSuccess,
          onCreated: (id) => changeSilently((current) => ({ ...current, id })),
        });
      },
    },
  ],
};
export const AddandEditCloundPrinter = formPage(form);
