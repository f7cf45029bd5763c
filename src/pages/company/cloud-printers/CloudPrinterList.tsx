import { confirmAndDelete, deletionOf } from '@/components/calls/deletion';
import { PrinterCard } from '@/components/cards/PrinterCard';
import { success } from '@/core/server/http';
import { t } from '@/core/texts';
import { NoPrinterIcon } from '@/icons';
import { Chevron } from '@/kit';
import type { ListCardContext, ListFilter, ListKind } from '@/machines/lists/description';
import { listPage } from '@/machines/lists/ListPage';
import { deletePrinter, type SavedCloudPrinter } from './api';
import { MODELS, type PrinterModel, printsLabels } from './models';
import { findPrinters } from './steps';

interface CardProps {
  name: string;
  kind: PrinterModel;
  more?: string;
  press: ListCardContext<ListFilter>['pressProps'];
}
const Card = ({ name, kind, more, press }: CardProps) => (
  <PrinterCard
    name={name}
    use={t(printsLabels(kind) ? 'label_tickets' : 'printer_kind_bill')}
    more={more}
    press={press}
  >
    <Chevron />
  </PrinterCard>
);

const printers: ListKind<SavedCloudPrinter, ListFilter> = {
  title: 'cloud_print',
  initialFilter: { text: '' },
  id: ({ id }) => id,
  name: ({ name }) => name,
  load: ({ offset, limit }) => findPrinters({ offset, limit }),
  emptyText: 'printer_list_empty',
  emptyPicture: <NoPrinterIcon />,
  renderCard: (printer, { pressProps }) => (
    <Card
      name={printer.name}
      kind={printer}
      more={[printer.printer_model_name, printer.out_printer_id].filter(Boolean).join('  ')}
      press={pressProps}
    />
  ),
  open: (cloundPrinter, { navigation }) => navigation.navigate('choosePrintRule', { cloundPrinter }),
  passesRow: true,
  addButton: { label: 'add_printer', run: ({ navigation }) => navigation.navigate('addHardware') },
  swipeAction: {
    label: 'delete',
    run: async ([printer], after) =>
      printer &&
      confirmAndDelete(
        [printer.name, t('do_you_confirm_delete_printer')],
        {
          ...deletionOf([printer.id], () => deletePrinter({ id: printer.id }), findPrinters),
          recordKey: `cloud printer ${printer.id}`,
          crashTitle: '删除云打印机异常',
        },
        after,
      ),
  },
};
export const CloundPrinterList = listPage(printers);

const models: ListKind<PrinterModel, ListFilter> = {
  title: 'choose_printer_model',
  initialFilter: { text: '' },
  pageSize: 1000,
  id: ({ name }) => name,
  name: ({ name }) => name,
  load: async () => success({ data: [...MODELS] }),
  renderCard: (model, { pressProps }) => (
    <Card name={model.name} kind={model} more={model.width && `${model.width}mm`} press={pressProps} />
  ),
  open: (cloundPrinter, { navigation }) => navigation.navigate('addandEditCloundPrinter', { cloundPrinter }),
};
export const AddHardware = listPage(models);
