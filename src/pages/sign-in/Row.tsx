import { StyleSheet, View } from 'react-native';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { divider_color, light_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

export interface RowPill {
  text: string;
  color: string;
  ground: string;
}
const look = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: scaleSize(54),
    marginHorizontal: scaleSize(15),
    borderBottomWidth: 1,
    borderColor: divider_color,
  },
  name: { maxWidth: '75%', flexShrink: 1 },
  pill: { paddingHorizontal: 9, paddingVertical: 2, borderRadius: 20 },
});
/** A merchant or a place of work. */
export const Row = ({ name, pills, onPress }: { name: string; pills: readonly RowPill[]; onPress: () => void }) => (
  <Press style={look.row} onPress={onPress}>
    <Text size="xs" color="dark" fontWeight="500" numberOfLines={1} style={look.name}>
      {name}
    </Text>
    {pills.map(({ text, color, ground }) => (
      <View key={text} style={[look.pill, { backgroundColor: ground }]}>
        <Text size="xxs" color={color}>
          {text}
        </Text>
      </View>
    ))}
    <View style={{ flex: 1 }} />
    <Glyph name="right" size={18} color={light_color} />
  </Press>
);
