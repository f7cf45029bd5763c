import { useMemo, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import {
  type ChartHandle,
  COMMON_LIINE_SETTING,
  COMMON_PIE_SETTING,
  lineForData,
  signedRows,
} from '@/components/charts';
import { HeaderTabs, Tabs } from '@/components/tabs';
import { DataCard, LineChart, PieChart } from '@/components/unused';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import { asMoney, type ReportRow, ToviTable, useSortedRows } from '@/machines/reports';

const FIELDS = Array.from({ length: 20 }, (_, at) => `f${at}`);
const sales = Array.from({ length: 500 }, (_, row): ReportRow => ({
  name: row === 3 ? '一个很长的商品名称，放不进这一列里，按一下可以看到全部文字' : `商品 ${row + 1}`,
  ...Object.fromEntries(FIELDS.map((field, at) => [field, ((row * 37 + at * 11) % 1000) / 2])),
}));
const columns = [
  { headerName: '商品', field: 'name', width: 110, pinned: true, showEllipsisDetail: true, color: 'primary' },
  ...FIELDS.map((field, at) => ({
    headerName: `指标 ${at + 1}`,
    field,
    isSort: true,
    align: 'right' as const,
    right: 10,
    valueFormatter: asMoney,
  })),
];
const hours = Array.from({ length: 12 }, (_, at) => ({ date_str: `${at + 9}:00`, now: 40 + at * 9, was: 90 - at * 4 }));
const kinds = [
  { kind: '<img src=x onerror="document.title=1">', money: '320' },
  { kind: '退款', money: '-12.5' },
  { kind: '外卖', money: '181' },
];
/** What the report screens are made of. */
export function ReportsPage() {
  const [tab, setTab] = useState('table');
  const [dimension, setDimension] = useState<'date' | 'hour'>('date');
  const chart = useRef<ChartHandle>(null);
  const sorted = useSortedRows(sales);
  const line = useMemo(
    () => ({
      ...COMMON_LIINE_SETTING,
      dataset: {
        dimensions: ['date_str', t('current_cycle'), t('last_cycle')],
        source: lineForData(hours, 'now', 'was'),
      },
    }),
    [],
  );
  const pie = useMemo(
    () => ({
      ...COMMON_PIE_SETTING,
      series: [
        { name: '类型', type: 'pie' as const, label: { show: false }, radius: ['40%', '60%'], center: ['50%', 130] },
      ],
      dataset: { dimensions: ['constitute_name', 'constitute_value'], source: signedRows(kinds, 'kind', 'money') },
      dataSoureNegative: true,
    }),
    [],
  );
  return (
    <View style={{ flex: 1 }}>
      <Tabs
        tabs={[
          { label: '表格', value: 'table' },
          { label: '图表', value: 'charts' },
        ]}
        selected={tab}
        onChange={setTab}
      />
      {tab === 'table' ? (
        <ToviTable
          {...sorted}
          columnDefs={columns}
          showIndex
          summaryData={{ f0: '124,750.00' }}
          tableHeight={scaleSize(600)}
          title={
            <Text color="dark" fontWeight="bold">
              商品构成
            </Text>
          }
        />
      ) : (
        <ScrollView contentContainerStyle={{ padding: 10 }}>
          <View style={{ flexDirection: 'row', gap: 10, marginBottom: 10 }}>
            <DataCard
              title="营业收入"
              currentInfo="12,480.50"
              deltaPercent="3.20"
              lastCycleInfo="12,093"
              isCurrentModule
              handleSelect={() => undefined}
            />
            <DataCard
              title="退款"
              currentInfo="12.50"
              deltaInfo={-0.01}
              deltaPercent="-1.00"
              lastCycleInfo="12.63"
              handleSelect={() => undefined}
            />
          </View>
          <LineChart
            lineChartRef={chart}
            lineOption={line}
            lineDimension={dimension}
            onChangeLineDimension={setDimension}
          />
          <HeaderTabs tabs={[{ key: 'a', title: '按类型' }]} selectedTab="a" />
          <PieChart pieTitle="收入构成" pieOption={pie} />
        </ScrollView>
      )}
    </View>
  );
}
