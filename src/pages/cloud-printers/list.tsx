import { StyleSheet, View } from 'react-native';
import { deleteAsked, deletionOf } from '@/components/deletion';
import { cardLook } from '@/components/lists/cardLook';
import type { ListCard, ListFilter, ListKind } from '@/components/lists/list';
import { listPage } from '@/components/lists/ListPage';
import { success } from '@/core/server/http';
import { t } from '@/core/texts';
import { NoPrinterIcon } from '@/icons';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { background_color, gray_tip_text, grey_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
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
  <Press {...press} style={[cardLook.card, look.card]}>
    <View style={look.sign}>
      <Glyph name="printer" size={22} color={grey_color} />
    </View>
    <View style={{ flex: 1 }}>
      <Text size="sm" color="dark" fontWeight="500" numberOfLines={2}>
        {name}
      </Text>
      <View style={look.line}>
        <Text size="xxs" color="grey" style={look.use}>
          {t(printsLabels(kind) ? 'label_tickets' : 'printer_kind_bill')}
        </Text>
        {more && (
          <Text size="xxs" color="light_gray" numberOfLines={1} style={{ flexShrink: 1 }}>
            {more}
          </Text>
        )}
      </View>
    </View>
    <Glyph name="right" color={gray_tip_text} />
  </Press>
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
  add: { label: 'add_printer', run: ({ go }) => go.navigate('addHardware') },
  aside: {
    label: 'delete',
    run: async ([printer], after) =>
      printer &&
      deleteAsked(
        [t('do_you_confirm_delete_printer'), printer.name],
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

const look = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: scaleSize(12) },
  sign: {
    width: scaleSize(46),
    height: scaleSize(46),
    borderRadius: scaleSize(10),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: background_color,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, marginTop: 4 },
  use: {
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 3,
    overflow: 'hidden',
    backgroundColor: background_color,
  },
});
