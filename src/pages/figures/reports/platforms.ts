// Orders that came through other platforms.
import type { Options } from '@/components/types';
import { getOmsOrderData, type PlatformRow } from '@/core/api/reports';
import { channelName } from '@/core/constants/sources';
import { t, type TextKey } from '@/core/texts';
import { plainText } from '@/core/texts/plainText';
import {
  asMoney,
  type ColumnDef,
  type FigureRule,
  reportPart,
  periodFields,
  plainCount,
  dataQuery,
  regionAndStores,
  type Report,
  type ReportFilter,
  storesOrRegion,
  sortedBy,
  tableBlock,
  withSums,
} from '@/machines/reports';

interface Choices {
  by: 'LOCATION' | 'SOURCE' | 'LOCATION_SOURCE';
  sources: readonly string[];
  phones: readonly string[];
}
const PLATFORMS: Options = [
  ['oms_mt', 'OMS_MT'],
  ['oms_el', 'OMS_EL'],
  ['oms_eb', 'OMS_EB'],
  ['oms_tiktok', 'OMS_TIKTOK'],
  ['tiktok_self_verification', 'OMS_TIKTOK_SELF_CHECK'],
  ['oms_jd', 'OMS_JD'],
  ['oms_mtsg', 'OMS_MTSG'],
];
const PHONES: Options = [
  ['yes', 'ISVIRTUAL'],
  ['no', 'NOTVIRTUAL'],
];
const FIGURES: readonly (readonly [
  id: string,
  field: keyof PlatformRow,
  name: TextKey,
  about: TextKey,
  show: typeof plainCount,
])[] = [
  ['sales_money', 'sales_money', 'total_sale_money', 'platform_sales_about', asMoney],
  ['business_flow', 'order_count', 'platform_orders', 'platform_orders_about', plainCount],
  ['order_average_price', 'order_price', 'signle_average_price', 'platform_average_about', asMoney],
];
export const platformFigures: FigureRule = {
  route: 'customOmsOrderAnalysisData',
  section: 'oms_order_analysis_field_vo',
  options: [
    ['total_sale_money', 'sales_money'],
    ['order_count_amount', 'business_flow'],
    ['signle_average_price', 'order_average_price'],
  ],
  visitLog: 'oms_order_analysis',
};
const columns = (by: Choices['by'], shown: readonly (typeof FIGURES)[number][]): ColumnDef<PlatformRow>[] => [
  ...(by === 'SOURCE'
    ? []
    : [
        {
          field: 'location_name',
          headerName: t('store_name'),
          width: 120,
          pinned: true,
          showEllipsisDetail: true,
        } as const,
      ]),
  ...(by === 'LOCATION'
    ? []
    : [
        {
          field: 'source',
          headerName: t('order_source'),
          width: 85,
          pinned: by === 'SOURCE',
          valueFormatter: (code: unknown) => channelName(plainText(code)),
        } as const,
      ]),
  ...shown.map(([, field, name, , show]): ColumnDef<PlatformRow> => ({
    field,
    headerName: t(name),
    align: 'right',
    isSort: true,
    valueFormatter: show,
  })),
];

export const platformOrders: Report<Choices> = {
  title: 'oms_order_analysis',
  initialChoices: { by: 'LOCATION', sources: [], phones: [] },
  period: {},
  places: storesOrRegion,
  figures: platformFigures,
  tabs: {
    key: 'by',
    options: [
      ['location_on', 'LOCATION'],
      ['by_platform', 'SOURCE'],
      ['by_store_and_platform', 'LOCATION_SOURCE'],
    ],
  },
  filters: {
    groups: () => [
      {
        kind: 'many',
        label: 'order_source',
        key: 'sources',
        options: PLATFORMS,
      },
      { kind: 'many', label: 'virtual_phone', key: 'phones', options: PHONES },
    ],
  },
  parts: [
    reportPart(
      dataQuery(
        getOmsOrderData,
        (filter: ReportFilter<Choices>, user) => {
          const { by, sources, phones } = filter.choices;
          return {
            ...periodFields(filter, 'created_at_min', 'created_at_max'),
            ...regionAndStores(filter, user),
            date: 'custom',
            three_party_order_analysis_dimension_list: by === 'LOCATION_SOURCE' ? 'LOCATION,SOURCE' : by,
            source_list: sources.join() || undefined,
            virtual_phone_enable: phones.length === 1 ? phones[0] === 'ISVIRTUAL' : undefined,
          };
        },
        withSums<PlatformRow>,
      ),
      ({ rows, sums }, { choices, figures, sort }) => {
        const shown = FIGURES.filter(([id]) => figures?.[id] ?? true);
        return [
          {
            kind: 'tiles',
            title: t('platform_data'),
            help: FIGURES.map(([, , name, about]) => [t(name), t(about)]),
            choosesFigures: true,
            tiles: shown.map(([id, field, name, , show]) => ({
              id,
              label: t(name),
              value: show(sums?.[field]),
            })),
          },
          ...(shown.length
            ? [tableBlock<PlatformRow>({ columns: columns(choices.by, shown), rows: sortedBy(rows, sort) })]
            : []),
        ];
      },
    ),
  ],
};
