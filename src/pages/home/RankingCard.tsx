import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { type BusinessRow, getBusinessAnalysisDataV2 } from '@/core/api/reports';
import { formatDate } from '@/core/dates/values';
import { num, toFixedNumber } from '@/core/numbers';
import { OPERATE_SOURCE_MAP } from '@/core/sources';
import { t } from '@/core/texts';
import { color, style } from '@/kit/parts';
import { scaleFont, scaleSize } from '@/kit/units';
import { Card } from './Card';
import { Failed } from './FigureCard';
import { homeScope } from './homeLoads';
import { type Asked, useAnswer } from './useAnswer';

const FOLDED = 5;
const look = StyleSheet.create({
  heads: { flexDirection: 'row', gap: 15, marginBottom: 5 },
  head: { fontSize: scaleFont(14), color: color.grey },
  chosen: { color: color.primary, fontWeight: '500' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: scaleSize(34) },
  place: { width: 22, fontSize: scaleFont(14), color: color.tip, fontVariant: ['tabular-nums'] },
  name: { flex: 1, fontSize: scaleFont(14), color: color.dark },
  money: { fontSize: scaleFont(14), fontWeight: '500', color: color.dark, fontVariant: ['tabular-nums'] },
  fold: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
const nameOf = ({ location_name, source = '' }: BusinessRow): string =>
  location_name ?? (OPERATE_SOURCE_MAP[source] ? t(OPERATE_SOURCE_MAP[source]) : source);
const ranked = (rows: readonly BusinessRow[] = []): readonly BusinessRow[] =>
  rows.toSorted((a, b) => num(b.order_spent_sum).comparedTo(num(a.order_spent_sum)) ?? 0);

/** What each store and each channel took today, the best first. */
export function RankingCard({ dateType, round }: { dateType: Asked<string>; round: number }) {
  const [by, setBy] = useState<'store' | 'source'>('store');
  const [open, setOpen] = useState(false);
  const ask = () => {
    const today = formatDate(new Date());
    return getBusinessAnalysisDataV2({
      date_min: `${today} 00:00:00`,
      date_max: `${today} 23:59:59`,
      query_type_date: dateType.data,
      bar_field: 'ORDER_SPENT_SUM',
      ...homeScope(),
    });
  };
  const { data, phase, again } = useAnswer(dateType.data ? ask : undefined, '查询门店排行数据异常', [
    dateType.data,
    round,
  ]);
  if (dateType.phase === 'failed') return null; // the figures above offer to try again
  const rows = ranked(
    by === 'store' ? data?.app_business_analysis_location_list : data?.app_business_analysis_source_list,
  );
  return (
    <Card title={t('门店排行')}>
      <View role="tablist" style={look.heads}>
        {(['store', 'source'] as const).map((one) => (
          <Pressable key={one} role="tab" aria-selected={one === by} hitSlop={10} onPress={() => setBy(one)}>
            <Text style={[look.head, one === by && look.chosen]}>{t(one === 'store' ? '按门店' : '按来源')}</Text>
          </Pressable>
        ))}
      </View>
      {(open ? rows : rows.slice(0, FOLDED)).map((row, at) => (
        <View key={row.location_id ?? row.source} style={look.row}>
          <Text style={look.place}>{at + 1}</Text>
          <Text numberOfLines={1} style={look.name}>
            {nameOf(row)}
          </Text>
          <Text style={look.money}>{toFixedNumber(row.order_spent_sum)}</Text>
        </View>
      ))}
      {rows.length > FOLDED && (
        <Pressable role="button" onPress={() => setOpen(!open)} style={look.fold}>
          <Text style={[look.head, look.chosen]}>{t(open ? '收起' : '展开')}</Text>
        </Pressable>
      )}
      {rows.length === 0 &&
        (phase === 'failed' ? (
          <Failed again={again} />
        ) : phase === 'ready' ? (
          <Text style={style.small}>{t('no_data_empty')}</Text>
        ) : (
          <ActivityIndicator aria-label={t('loading')} />
        ))}
    </Card>
  );
}
