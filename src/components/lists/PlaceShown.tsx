import { StyleSheet } from 'react-native';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { dark_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

interface Props {
  label?: TextKey;
  name: string;
  /** No search stands beside it: long names have room. */
  alone: boolean;
  onPress: () => void;
}
/** Beside a list's search: of which store, or what else, its records are; pressed, another one is chosen. */
export const PlaceShown = ({ label = 'location', name, alone, onPress }: Props) => (
  <Press aria-label={`${t(label)} ${name}`} onPress={onPress} style={[look.place, alone ? look.alone : look.small]}>
    <Text size="xs" color="dark" numberOfLines={alone ? 2 : 1} style={{ flexShrink: 1 }}>
      {name}
    </Text>
    <Glyph name="down" size={14} color={dark_color} />
  </Press>
);
const look = StyleSheet.create({
  place: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 4 },
  small: { maxWidth: scaleSize(120) },
  alone: { flex: 1 },
});
