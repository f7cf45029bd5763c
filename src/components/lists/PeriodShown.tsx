import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { dark_color, gray_tip_text } from '@/kit/constants';
import { pickDay, pickPeriod } from '../dates';
import { refuseDays } from '../dates/refuseDays';

interface Props {
  from: string;
  to: string;
  /** A single day, the last one, is chosen. */
  daily?: boolean;
  /** Whether the list can do without days. */
  empties: boolean;
  onChange(from: string, to: string): void;
}
/** Above a list: of which days its records are; pressed, others are chosen. */
export function PeriodShown({ from, to, daily = false, empties, onChange }: Props) {
  const title = t(daily ? 'date' : 'date_range');
  const days = daily || from === to ? to : from && `${from} ~ ${to}`;
  const choose = async () => {
    if (daily) {
      const day = await pickDay({ title, selected: to });
      return day && !refuseDays(day, day) && onChange(day, day);
    }
    const chosen = await pickPeriod({ title, start: from, end: to, refuses: refuseDays });
    return chosen && onChange(chosen.start, chosen.end);
  };
  return (
    <View style={look.days}>
      <Press aria-label={`${title} ${days}`} onPress={() => void choose()} style={look.days}>
        <Text size="xs" color="dark" numberOfLines={1} style={{ flexShrink: 1 }}>
          {days || title}
        </Text>
        <Glyph name="down" size={14} color={dark_color} />
      </Press>
      {empties && days !== '' && (
        <Press aria-label={`${t('clear')} ${title}`} hitSlop={14} onPress={() => onChange('', '')}>
          <Glyph name="close-circle" size={18} color={gray_tip_text} />
        </Press>
      )}
    </View>
  );
}
const look = StyleSheet.create({
  days: { minHeight: 40, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
