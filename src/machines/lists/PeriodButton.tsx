import { StyleSheet, View } from 'react-native';
import { pickDay, pickPeriod } from '@/components/dates';
import { refuseDays } from '@/components/dates/refuseDays';
import { daysText, StripChoice } from '@/components/layout/Strip';
import { t } from '@/core/texts';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { gray_tip_text } from '@/kit/constants';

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
      <StripChoice label={title} chosen={days} onPress={() => void choose()} />
      {canClear && days !== '' && (
        <Press aria-label={`${t('clear')} ${title}`} hitSlop={14} onPress={() => onChange('', '')}>
          <Glyph name="close-circle" size={18} color={gray_tip_text} />
        </Press>
      )}
    </View>
  );
}
const styles = StyleSheet.create({
  days: { flexShrink: 0, maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 4 },
});
