import { useFonts } from 'expo-font';
import type { StyleProp, TextStyle } from 'react-native';
import { Text } from '@/kit';

// The order of the glyphs in the font, from U+E601.
export const names = [
  'edit',
  'select',
  'trash',
  'store',
  'scan',
  'search',
  'unselect',
  'tip',
  'message',
  'filter',
  'delete',
  'cart',
  'back',
  'label',
  'pie',
  'feet',
  'warning',
  'order',
  'ring',
  'flag',
  'statistic',
  'pencil',
  'smile',
  'line',
  'star',
] as const;
export type IconName = (typeof names)[number];
export const isIconName = (name: string): name is IconName => (names as readonly string[]).includes(name);
const files = { iconfont: require('./assets/iconfont.ttf') as number };

/** A picture of the kit's icon font. */
export function IconFont({
  name,
  size,
  color,
  style,
}: {
  name: IconName;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
}) {
  const [isLoaded] = useFonts(files);
  return (
    <Text
      aria-hidden
      size={size ?? 'inherit'}
      color={color ?? false}
      lineHeight={size}
      style={[{ fontFamily: 'iconfont', opacity: isLoaded ? 1 : 0 }, style]}
    >
      {String.fromCharCode(0xe601 + names.indexOf(name))}
    </Text>
  );
}
