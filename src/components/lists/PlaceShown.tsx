import { StyleSheet } from 'react-native';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { dark_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

/** Beside a list's search: of which store its records are; pressed, another one is chosen. */
export const PlaceShown = ({ name, onPress }: { name: string; onPress: () => void }) => (
  <Press aria-label={`${t('location')} ${name}`} onPress={onPress} style={look.place}>
    <Text size="xs" color="dark" numberOfLines={1} style={{ flexShrink: 1 }}>
      {name}
    </Text>
    <Glyph name="down" size={14} color={dark_color} />
  </Press>
);
const look = StyleSheet.create({
  place: { maxWidth: scaleSize(120), minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
