import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Text, Touchable } from '@/kit';
import { background_color, primary_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { Chart, type ChartHandle } from '../charts/Chart';
import type { ChartOption } from '../charts/options';
import { SlideButton, type TabOption } from '../tabs';

interface DataCardProps {
  title: string;
  currentInfo: string;
  deltaInfo?: number;
  deltaPercent: string | number;
  lastCycleInfo: string;
  isCurrentModule?: boolean;
  handleSelect: () => void;
}
/** One figure, how it changed, and what it was. */
export const DataCard = ({ deltaInfo = 0, isCurrentModule = false, ...props }: DataCardProps) => (
  <Touchable
    role="radio"
    aria-checked={isCurrentModule}
    onPress={props.handleSelect}
    style={[styles.tile, isCurrentModule && styles.chosen]}
  >
    <Text size="xxs" color="deep_gray" numberOfLines={1}>
      {props.title}
    </Text>
    <Text size="md" color="dark" fontWeight="bold" numberOfLines={1} adjustsFontSizeToFit>
      {props.currentInfo}
    </Text>
    <Text size="xxs" color={deltaInfo < 0 ? '#FF0101' : '#07A868'}>
      {props.deltaPercent}%
    </Text>
    <Text size="xxxs" color="light_gray" numberOfLines={1}>
      {t('previous_cycle')}: {props.lastCycleInfo}
    </Text>
  </Touchable>
);

interface HeadProps {
  title: string;
  options: readonly TabOption[];
  selected?: string;
  onPress: (value: string) => void;
}
const Head = ({ title, ...choice }: HeadProps) => (
  <View style={styles.head}>
    <Text size="sm" color="dark" fontWeight="bold" numberOfLines={1} style={styles.title}>
      {title}
    </Text>
    {choice.options.length > 0 && <SlideButton {...choice} />}
  </View>
);

interface LineChartProps {
  lineDimension?: 'date' | 'hour';
  onChangeLineDimension: (value: 'date' | 'hour') => void;
  lineOption?: ChartOption;
  lineChartRef?: Ref<ChartHandle>;
  title?: string;
  isFilter?: boolean;
}
/** A figure over time, by day or by hour. */
export const LineChart = ({ title = t('data_trend'), isFilter = true, ...props }: LineChartProps) => (
  <View style={styles.card}>
    {isFilter && (
      <Head
        title={title}
        options={[
          { label: t('date_on'), value: 'date' },
          { label: t('hour_on'), value: 'hour' },
        ]}
        selected={props.lineDimension}
        onPress={(value) => props.onChangeLineDimension(value as 'date' | 'hour')}
      />
    )}
    <Chart ref={props.lineChartRef} theme="line" option={props.lineOption} />
  </View>
);

interface PieChartProps {
  pieTitle?: string;
  pieDimension?: string;
  piePickerOption?: readonly TabOption[];
  onChangePieDimension?: (value: string) => void;
  pieOption?: ChartOption;
  isNoData?: boolean;
  isFilter?: boolean;
  isLast?: boolean;
}
/** How a figure is made up. */
export const PieChart = ({ piePickerOption = [], isFilter = true, isLast = true, ...props }: PieChartProps) => (
  <View style={[styles.card, { marginBottom: scaleSize(isLast ? 40 : 10) }]}>
    {isFilter && (
      <Head
        title={props.pieTitle ?? ''}
        options={piePickerOption}
        selected={props.pieDimension}
        onPress={(value) => props.onChangePieDimension?.(value)}
      />
    )}
    <Chart theme="pie" enableBlank isNoData={props.isNoData} option={props.pieOption} height={scaleSize(380)} />
  </View>
);

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    gap: 3,
    padding: scaleSize(10),
    borderRadius: scaleSize(8),
    borderWidth: 1,
    borderColor: background_color,
    backgroundColor: background_color,
  },
  chosen: { borderColor: primary_color, backgroundColor: 'rgba(34, 107, 243, 0.08)' },
  card: {
    padding: scaleSize(12),
    marginBottom: scaleSize(10),
    borderRadius: scaleSize(10),
    backgroundColor: white_color,
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: scaleSize(32) },
  title: { flexShrink: 1 },
});
