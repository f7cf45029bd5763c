import { Pressable, StyleSheet, Text, View } from 'react-native';
import { getLanguage, t } from '@/core/texts';
import { color } from '@/kit/parts';
import { scaleFont, scaleSize } from '@/kit/units';
import type { ApplicationEntry } from './menu';
import { MenuIcon } from './MenuIcon';

const look = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -scaleSize(15) },
  over: { width: '25%', alignItems: 'center', gap: 7, paddingVertical: scaleSize(10), paddingHorizontal: 1 },
  beside: {
    width: '50%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: scaleSize(8),
    paddingHorizontal: scaleSize(15),
  },
  pressed: { opacity: 0.65 },
  title: { fontSize: scaleFont(14), lineHeight: scaleFont(19), color: color.dark, letterSpacing: -0.2 },
});
/** In Chinese a blank in a title marks where its tile breaks it. */
const broken = (title: string): string => (getLanguage() === 'zh' ? title.replaceAll(' ', '\n') : title);

export interface TilesProps {
  entries: readonly ApplicationEntry[];
  onPress: (entry: ApplicationEntry) => void;
  /** Two to a row, with the title beside the picture: reports. */
  wide?: boolean;
}
export const Tiles = ({ entries, onPress, wide = false }: TilesProps) => (
  <View style={look.grid}>
    {entries.map((entry) => (
      <Pressable
        key={entry.code_key}
        role="button"
        aria-label={t(entry.title)}
        onPress={() => onPress(entry)}
        style={({ pressed }) => [wide ? look.beside : look.over, pressed && look.pressed]}
      >
        <MenuIcon code={entry.code_key} />
        <Text style={[look.title, wide ? { flex: 1 } : { textAlign: 'center' }]}>
          {wide ? t(entry.title) : broken(t(entry.title))}
        </Text>
      </Pressable>
    ))}
  </View>
);
