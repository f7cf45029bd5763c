import { type ReactNode, useState } from 'react';
import { type StyleProp, StatusBar, StyleSheet, View, type ViewStyle } from 'react-native';
import { useStatusBarHeight } from '@/platform/statusBar';
import { DefaultText } from './Text';
import { scaleSize } from './units';

const HEIGHT = scaleSize(50);
/** The least width of the left side: that of a finger. */
const MIN_WIDTH = 44;
const styles = StyleSheet.create({
  // This also makes the header the last view for Android. When a scanner types while no field has the focus, the first
  // view gets it, and the Enter after the code must not press "back".
  frame: { zIndex: 99999999 },
  bar: {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    height: HEIGHT,
  },
  left: { flex: 1, height: '100%', alignItems: 'flex-start', justifyContent: 'center', zIndex: 100 },
  title: { flex: 2, alignItems: 'center', justifyContent: 'center' },
  right: { flex: 1, height: '100%' },
  // In the middle as long as there is room; the actions at the right keep theirs.
  text: { flexShrink: 1, paddingHorizontal: 6, alignItems: 'center', justifyContent: 'center' },
  // Wide enough to measure the actions in it.
  room: {
    position: 'absolute',
    right: 0,
    width: 240,
    height: '100%',
    alignItems: 'flex-end',
    pointerEvents: 'box-none',
  },
  actions: { height: '100%', justifyContent: 'center' },
});

export interface HeaderSlots {
  left?: ReactNode;
  /** A text is the page's title; anything else is shown as it is. */
  title?: ReactNode;
  right?: ReactNode;
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<ViewStyle>;
}
/** The height of the header, with the phone's clock above it. */
export const useHeaderHeight = (): number => HEIGHT + useStatusBarHeight();
/** The bar over a page: back at the left, the title in the middle, actions at the right. */
export function HeaderBar({
  left,
  title,
  right,
  style,
  titleStyle,
  color,
  frame,
  below,
}: HeaderSlots & { color: string; frame: StyleProp<ViewStyle>; below?: ReactNode }) {
  const clock = useStatusBarHeight();
  const [actionsWidth, setActionsWidth] = useState(0);
  const isText = typeof title === 'string';
  const sideWidth = Math.max(MIN_WIDTH, actionsWidth);
  /**
   * Both sides start from the same width: phones add the free room to the least widths, and would move the title out of
   * the middle. Only the side with room to spare shrinks for a long title: if both do, phones miscalculate, and both
   * end up off the screen. The title itself shrinks only when no room is left: a hundredth of a point less would cut
   * its last letters.
   */
  const sideStyle = (minWidth: number) => [
    { minWidth },
    isText && { flexBasis: sideWidth, flexShrink: minWidth < sideWidth ? 100_000 : 0 },
  ];
  return (
    <View style={[styles.frame, { paddingTop: clock }, frame]}>
      <StatusBar barStyle={color === 'white' ? 'light-content' : 'dark-content'} />
      <View style={[styles.bar, style]}>
        <View style={[styles.left, sideStyle(MIN_WIDTH)]}>{left}</View>
        {title !== undefined && title !== null && (
          <View style={[isText ? styles.text : styles.title, titleStyle]}>
            {isText ? (
              <DefaultText role="heading" size="h4" color={color} fontWeight="500" numberOfLines={1}>
                {title}
              </DefaultText>
            ) : (
              title
            )}
          </View>
        )}
        <View style={[styles.right, sideStyle(actionsWidth)]}>
          <View style={styles.room}>
            <View style={styles.actions} onLayout={({ nativeEvent }) => setActionsWidth(nativeEvent.layout.width)}>
              {right}
            </View>
          </View>
        </View>
      </View>
      {below}
    </View>
  );
}
