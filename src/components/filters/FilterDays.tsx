import { StyleSheet, View } from 'react-native';
import { type EDateRange, presetDateRangeOptions } from '@/core/constants/options';
import { t } from '@/core/texts';
import { Text, Touchable } from '@/kit';
import { border_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { pickPeriod } from '../dates';
import { getDateRange } from './dateRange';
import { FilterButtonsPanel } from './FilterContainer';

const styles = StyleSheet.create({
  days: { flexDirection: 'row', alignItems: 'center', gap: scaleSize(10), marginBottom: scaleSize(18) },
  day: {
    flex: 1,
    height: scaleSize(36),
    borderWidth: 1,
    borderColor: border_color,
    borderRadius: scaleSize(5),
    alignItems: 'center',
    justifyContent: 'center',
  },
});
interface FilterDaysProps {
  title?: string;
  /** "YYYY-MM-DD" or "". */
  from: string;
  to: string;
  ranges?: readonly EDateRange[];
  onChange: (from: string, to: string) => void;
}
/** A period in a filter panel: ready ranges, and its two days. */
export function FilterDays({ title = t('date_range'), from, to, ranges, onChange }: FilterDaysProps) {
  const presets = presetDateRangeOptions.filter(({ value }) => ranges?.includes(value) ?? true);
  const chosen = presets.find(({ value }) => {
    const { dateMin, dateMax } = getDateRange(value);
    return dateMin === from && dateMax === to;
  });
  const ends = [
    { label: t('start_date'), day: from },
    { label: t('end_date'), day: to },
  ];
  const choose = async (firstSide: 0 | 1) => {
    const period = await pickPeriod({ title, start: from, end: to, firstSide, ranges: () => [] });
    if (period) onChange(period.start, period.end);
  };
  return (
    <View>
      <FilterButtonsPanel
        title={title}
        isSingle
        isExpand={false}
        showMaxNumber={-1}
        options={presets.map(({ label, value }) => ({ label: t(label), value }))}
        selectedValues={chosen ? [chosen.value] : []}
        onChange={([range]) => {
          const { dateMin, dateMax } = range ? getDateRange(range.value) : { dateMin: '', dateMax: '' };
          onChange(dateMin, dateMax);
        }}
      />
      <View style={styles.days}>
        {ends.map(({ label, day }, at) => [
          at > 0 && (
            <Text key="to" size="xs">
              {t('date_to')}
            </Text>
          ),
          <Touchable
            key={label}
            aria-label={`${label} ${day}`}
            hitSlop={4}
            onPress={() => void choose(at ? 1 : 0)}
            style={styles.day}
          >
            <Text size="xs" color={day ? 'dark' : 'light_gray'}>
              {day || label}
            </Text>
          </Touchable>,
        ])}
      </View>
    </View>
  );
}
