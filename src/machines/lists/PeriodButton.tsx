import { StyleSheet, View } from 'react-native';
import { pickDay, pickPeriod } from '@/components/dates';
import { refuseDays } from '@/components/dates/refuseDays';
import { daysText, ToolbarChoice } from '@/components/page/Toolbar';
import { t } from '@/core/texts';
import { Icon, Touchable } from '@/kit';
import { gray_tip_text } from '@/kit/colors';

interface Props {
  from: string;
  to: string;
  /** A single day is chosen: `to`. */
  isSingleDay?: boolean;
  /** Whether the list can do without days. */
  canClear: boolean;
  onChange(from: string, to: string): void;
}
/** The days of the records, above a list. A press chooses others. */
export function PeriodButton({ from, to, isSingleDay = false, canClear, onChange }: Props) {
  const title = t(isSingleDay ? 'date' : 'date_range');
  const days = isSingleDay ? to : daysText(from, to);
  const choose = async () => {
    if (isSingleDay) {
      const day = await pickDay({ title, selected: to });
      return day && !refuseDays(day, day) && onChange(day, day);
    }
    const period = await pickPeriod({ title, start: from, end: to, refuses: refuseDays });
    return period && onChange(period.start, period.end);
  };
  return (
    <View style={styles.days}>
      <ToolbarChoice label={title} chosen={days} onPress={() => void choose()} />
      {canClear && days !== '' && (
        <Touchable aria-label={`${t('clear')} ${title}`} hitSlop={14} onPress={() => onChange('', '')}>
          <Icon name="close-circle" size={18} color={gray_tip_text} />
        </Touchable>
      )}
    </View>
  );
}
const styles = StyleSheet.create({
  days: { flexShrink: 0, maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 4 },
});
