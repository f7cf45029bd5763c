// The shifts at the tills: who opened them, who handed them over, what they took in.
import { moneyText } from '@/components/figures';
import type { Choice } from '@/components/types';
import { openPicker } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import { plainText } from '@/core/texts/plainText';
import { chooseNamed } from '@/machines/pickers/choose';
import {
  cardsBlock,
  idsOf,
  lastThreeMonths,
  pagedQuery,
  reportPart,
  periodFields,
  regionAndStores,
  type Report,
  type ReportFilter,
  rowsOnly,
  storesOrRegion,
} from '@/machines/reports';
import { getHandoverStatistics, type HandoverShift, type ShiftQuery } from './shiftsApi';

interface Choices {
  openers: readonly Choice[];
  closers: readonly Choice[];
  state: ShiftQuery['handover_query'];
}
/** People who open shifts, or who hand them over. */
const choosePeople = (type: 'startPersons' | 'handoverPersons') => (chosen: readonly Choice[]) =>
  chooseNamed(chosen, (initialTypes) => openPicker('selectMultipleHandover', { type, initialTypes }, 'onConfirm'));
const chosenText = (chosen: readonly Choice[]) =>
  chosen.length ? t('people_chosen', { count: chosen.length }) : undefined;

export const handoverStatistics: Report<Choices> = {
  title: 'handover_statistics',
  initialChoices: { openers: [], closers: [], state: '' },
  period: { validate: lastThreeMonths },
  places: storesOrRegion,
  filters: {
    groups: () => [
      { kind: 'choose', label: 'opened_by', key: 'openers', text: chosenText, open: choosePeople('startPersons') },
      {
        kind: 'choose',
        label: 'handove_person',
        key: 'closers',
        text: chosenText,
        open: choosePeople('handoverPersons'),
      },
      {
        kind: 'one',
        label: 'shift_state',
        key: 'state',
        emptyValue: '',
        options: [
          ['shift_handed_over', 'true'],
          ['shift_running', 'false'],
        ],
      },
    ],
  },
  parts: [
    reportPart(
      {
        ...pagedQuery(
          getHandoverStatistics,
          (filter: ReportFilter<Choices>, user) => ({
            ...periodFields(filter, 'created_at_min', 'created_at_max'),
            ...regionAndStores(filter, user),
            staff_id_list: idsOf(filter.choices.openers) ?? '',
            handover_staff_id_list: idsOf(filter.choices.closers) ?? '',
            handover_query: filter.choices.state,
          }),
          rowsOnly<HandoverShift>,
        ),
        clearsOldAnswer: true,
      },
      ({ rows }) => [
        cardsBlock<HandoverShift>({
          rows,
          toCard: (shift) => ({
            overline: `${plainText(shift.sale_shift_date_min) || '?'} - ${shift.sale_shift_date_max || t('shift_running')}`,
            title: shift.location_name,
            value: moneyText(shift.receipt_money),
            lines: [
              [t('shift_number'), shift.sale_shift_no],
              [t('handove_person'), shift.handover_staff_name ?? ''],
              [t('till_number'), shift.terminal_id ?? ''],
            ],
          }),
          onPress: ({ handover_is, sale_shift_no }, { navigation }) =>
            handover_is
              ? navigation.openByName('handoverDetails', { sale_shift_no })
              : Toast.fail(t('shift_not_ready'), 1),
        }),
      ],
    ),
  ],
};
