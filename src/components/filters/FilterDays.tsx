import { StyleSheet, View } from 'react-native';
import { type EDateRange, presetDateRangeOptions } from '@/core/constants/options';
import { t } from '@/core/texts';
import { Text, Touchable } from '@/kit';
import { border_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { pickDay } from '../dates/pickDay';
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
  // The other day follows, so that the first is never after the last.
  const ends = [
    { label: t('start_date'), day: from, change: (day: string) => onChange(day, to && to > day ? to : day) },
    { label: t('end_date'), day: to, change: (day: string) => onChange(from && from < day ? from : day, day) },
  ];
  const pick = async (label: string, selected: string, change: (day: string) => void) => {
    const day = await pickDay({ title: label, selected });
    if (day) change(day);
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
        {ends.map(({ label, day, change }, at) => [
          at > 0 && (
            <Text key="to" size="xs">
              {t('date_to')}
            </Text>
          ),
          <Touchable
            key={label}
            aria-label={`${label} ${day}`}
            hitSlop={4}
            onPress={() => void pick(label, day, change)}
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
