import { PrinterCard } from '@/components/blocks/PrinterCard';
import { confirmAndDelete, deletionOf } from '@/components/deletion';
import { success } from '@/core/server/http';
import { t } from '@/core/texts';
import { NoPrinterIcon } from '@/icons';
import { Onward } from '@/kit/base/Glyph';
import type { ListCard, ListFilter, ListKind } from '@/machines/lists/list';
import { listPage } from '@/machines/lists/ListPage';
import { deletePrinter, type SavedCloudPrinter } from './api';
import { findPrinters } from './calls';
import { MODELS, type PrinterModel, printsLabels } from './models';

interface CardProps {
  name: string;
  kind: PrinterModel;
  more?: string;
  press: ListCard<ListFilter>['press'];
}
const Card = ({ name, kind, more, press }: CardProps) => (
  <PrinterCard
    name={name}
    use={t(printsLabels(kind) ? 'label_tickets' : 'printer_kind_bill')}
    more={more}
    press={press}
  >
    <Onward />
  </PrinterCard>
);

const printers: ListKind<SavedCloudPrinter, ListFilter> = {
  title: 'cloud_print',
  start: { text: '' },
  id: ({ id }) => id,
  name: ({ name }) => name,
  find: findPrinters,
  nothing: 'printer_list_empty',
  picture: <NoPrinterIcon />,
  card: (printer, { press }) => (
    <Card
      name={printer.name}
      kind={printer}
      more={[printer.printer_model_name, printer.out_printer_id].filter(Boolean).join('  ')}
      press={press}
    />
  ),
  open: (cloundPrinter, { go }) => go.navigate('choosePrintRule', { cloundPrinter }),
  hands: true,
  add: { label: 'add_printer', run: ({ go }) => go.navigate('addHardware') },
  aside: {
    label: 'delete',
    run: async ([printer], after) =>
      printer &&
      confirmAndDelete(
        [printer.name, t('do_you_confirm_delete_printer')],
        {
          ...deletionOf([printer.id], () => deletePrinter({ id: printer.id }), findPrinters),
          on: `cloud printer ${printer.id}`,
          crash: '删除云打印机异常',
        },
        after,
      ),
  },
};
export const CloundPrinterList = listPage(printers);

const models: ListKind<PrinterModel, ListFilter> = {
  title: 'choose_printer_model',
  start: { text: '' },
  limit: 1000,
  id: ({ name }) => name,
  name: ({ name }) => name,
  find: async () => success({ data: [...MODELS] }),
  card: (model, { press }) => (
    <Card name={model.name} kind={model} more={model.width && `${model.width}mm`} press={press} />
  ),
  open: (cloundPrinter, { go }) => go.navigate('addandEditCloundPrinter', { cloundPrinter }),
};
export const AddHardware = listPage(models);
