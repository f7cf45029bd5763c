// The business of each meal, or of each hour of the day.
import type { FilterGroup } from '@/components/filters/FilterPanel';
import type { Choice } from '@/components/types';
import { openPicker } from '@/core/navigation';
import { t, type TextKey } from '@/core/texts';
import { chooseNamed } from '@/machines/pickers/choose';
import {
  asCount,
  figureColumns,
  type FigureOf,
  pagedQuery,
  reportPart,
  periodFields,
  regionAndStores,
  type Report,
  type ReportFilter,
  storesOrRegion,
  sourceGroup,
  tableBlock,
  withSums,
} from '@/machines/reports';
import { getSessionBusinessStatistics, type Interval, type MealPeriodRow } from './tablesApi';

interface Choices {
  interval: Interval;
  sources: readonly string[];
  /** What is chosen of one interval says nothing about the other. */
  meals: readonly Choice[];
  hours: readonly Choice[];
}
const FIGURES: readonly FigureOf<MealPeriodRow>[] = [
  ['business_income_money', 'business_income'],
  ['business_discount_money', 'operation_ratio'],
  ['business_running_money', 'business_flow'],
  ['effective_order_count', 'valid_order_count', asCount],
  ['order_price', 'income_per_order'],
  ['customer_count', 'passenger_flow', asCount],
  ['customer_price', 'order_price'],
  ['dining_person_qty', 'number_of_people', asCount],
  ['dining_person_price', 'income_per_guest'],
];
const HELP: readonly TextKey[] = [
  'meal_help_interval',
  'meal_help_income',
  'meal_help_discount',
  'meal_help_flow',
  'meal_help_orders',
  'meal_help_order_price',
  'meal_help_customers',
  'meal_help_customer_price',
  'meal_help_guests',
  'meal_help_guest_price',
];
const choosePeriods = (type: Interval, chosen: readonly Choice[]) =>
  chooseNamed(chosen, (selected) => openPicker('mealPeriodList', { type, selected }, 'onConfirm'));
const periodsOf = ({ interval, meals, hours }: Choices) => (interval === 'HOUR' ? hours : meals);
const MEALS: FilterGroup<Choices> = {
  kind: 'choose',
  label: 'meals_shown',
  key: 'meals',
  text: ({ length: count }) => (count ? t('meals_chosen', { count }) : undefined),
  open: (chosen) => choosePeriods('MEAL_SEGMENT', chosen),
};
const HOURS: FilterGroup<Choices> = {
  kind: 'choose',
  label: 'hours_shown',
  key: 'hours',
  text: ({ length: count }) => (count ? t('hours_chosen', { count }) : undefined),
  open: (chosen) => choosePeriods('HOUR', chosen),
};

export const mealPeriodBusiness: Report<Choices> = {
  title: 'dining_period_statistics',
  initialChoices: { interval: 'MEAL_SEGMENT', sources: [], meals: [], hours: [] },
  period: {},
  places: storesOrRegion,
  tabs: {
    key: 'interval',
    options: [
      ['by_meal', 'MEAL_SEGMENT'],
      ['by_hour', 'HOUR'],
    ],
  },
  filters: {
    groups: ({ choices }) => [sourceGroup, choices.interval === 'HOUR' ? HOURS : MEALS],
  },
  parts: [
    reportPart(
      pagedQuery(
        getSessionBusinessStatistics,
        (filter: ReportFilter<Choices>, user) => {
          const { location_zone_id, location_id_list } = regionAndStores(filter, user);
          return {
            ...periodFields(filter, 'date_min', 'date_max'),
            date_type: filter.choices.interval,
            meal_period_list: periodsOf(filter.choices)
              .map(({ name }) => name)
              .join(),
            current_location_zone_id: location_zone_id,
            location_id_list,
            order_source_list: filter.choices.sources.join() || undefined,
          };
        },
        withSums<MealPeriodRow>,
        50, // a whole day at once, so that its rows make its sums
      ),
      ({ rows, sums }, { choices }) => [
        {
          ...tableBlock<MealPeriodRow>({
            columns: [
              {
                field: 'meal_period',
                headerName: t(choices.interval === 'HOUR' ? 'hour_of_day' : 'meal'),
                width: choices.interval === 'HOUR' ? 110 : 90,
                pinned: true,
                showEllipsisDetail: true,
              },
              ...figureColumns<MealPeriodRow>(FIGURES),
            ],
            rows,
            sums,
          }),
          title: t('business_data'),
          help: HELP.map((key) => ['', t(key)]),
        },
      ],
    ),
  ],
};
