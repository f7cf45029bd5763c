import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { appWindow } from '@/platform/windowSize';
import { DefaultText, type TextSize } from '../Text';
import { scaleSize } from '../units';

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    top: -200,
    left: -200,
    right: -200,
    bottom: 0,
    zIndex: 99999,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    transform: [{ rotate: '-20deg' }],
  },
  copy: { marginVertical: scaleSize(44), marginHorizontal: scaleSize(24) },
});
/** A pale text all over its parent; fingers go through it. "opacity" is a percentage. */
export function Watermark({ text, opacity = 10, size = 'xs' }: { text: string; opacity?: number; size?: TextSize }) {
  const window = useWindowDimensions();
  const { width, height } = appWindow.framed ? appWindow : window;
  const copies = Math.ceil(height / 30) * Math.ceil(width / 30);
  return (
    <View pointerEvents="none" aria-hidden style={styles.layer}>
      {Array.from({ length: copies }, (_, at) => (
        <DefaultText key={at} size={size} opacity={opacity / 100} style={styles.copy}>
          {text}
        </DefaultText>
      ))}
    </View>
  );
}
