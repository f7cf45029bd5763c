import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { dark_color, gray_tip_text } from '@/kit/constants';
import { pickPeriod } from '../dates';

interface Props {
  from: string;
  to: string;
  /** Whether the list can do without days. */
  empties: boolean;
  onChange(from: string, to: string): void;
}
/** Above a list: of which days its records are; pressed, others are chosen. */
export function PeriodShown({ from, to, empties, onChange }: Props) {
  const days = from && `${from} ~ ${to}`;
  const choose = async () => {
    const chosen = await pickPeriod({ title: t('date_range'), start: from, end: to });
    if (chosen) onChange(chosen.start, chosen.end);
  };
  return (
    <View style={look.days}>
      <Press aria-label={`${t('date_range')} ${days}`} onPress={() => void choose()} style={look.days}>
        <Text size="xs" color="dark" numberOfLines={1} style={{ flexShrink: 1 }}>
          {days || t('date_range')}
        </Text>
        <Glyph name="down" size={14} color={dark_color} />
      </Press>
      {empties && days !== '' && (
        <Press aria-label={`${t('clear')} ${t('date_range')}`} hitSlop={14} onPress={() => onChange('', '')}>
          <Glyph name="close-circle" size={18} color={gray_tip_text} />
        </Press>
      )}
    </View>
  );
}
const look = StyleSheet.create({
  days: { minHeight: 40, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
