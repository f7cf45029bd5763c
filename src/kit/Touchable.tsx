import type { ReactNode, Ref } from 'react';
import {
  type GestureResponderEvent,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { container } from '@/core/navigation';
import { readLayers } from '@/core/overlay';
import { useInTurn } from '@/platform/pressOrder';
import { OfferToOuter, useInnerButtons } from './innerButtons';

const pressedStyle: ViewStyle = { opacity: 0.65 };
const styles = StyleSheet.create({ area: { position: 'absolute' } });
const inBrowser = Platform.OS === 'web';

export interface TouchableProps extends Omit<PressableProps, 'style' | 'children' | 'hitSlop' | 'onPress' | 'ref'> {
  ref?: Ref<View>;
  onPress?: () => void;
  /** How far the touch area reaches beyond the picture, so that it is at least 44 wide and high. */
  hitSlop?: number | { top?: number; bottom?: number; left?: number; right?: number };
  style?: StyleProp<ViewStyle & Pick<TextStyle, 'cursor' | 'userSelect'>>;
  /** The second tap of a double tap does nothing: it may be meant for a button of the page before. */
  ignoresDoubleTap?: boolean;
  /** The look while it is pressed; dimmed when absent. */
  pressed?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
/** In points: two taps of a double tap are no farther apart. */
const NEAR = 50;
let lastTap = { timestamp: -Infinity, pageX: 0, pageY: 0 };
/** Browsers report the number of taps, phones only their time and place. */
function isSecondTap(event?: GestureResponderEvent): boolean {
  const tap = event?.nativeEvent as (typeof lastTap & { detail?: number }) | undefined;
  if (inBrowser) return Number(tap?.detail) > 1;
  const { timestamp = NaN, pageX = 0, pageY = 0 } = tap ?? {};
  const isNear = Math.hypot(pageX - lastTap.pageX, pageY - lastTap.pageY) < NEAR;
  const isSoon = timestamp - lastTap.timestamp < 300;
  lastTap = { timestamp, pageX, pageY };
  return isNear && isSoon;
}
/** The dialog or, without one, the page on top. */
const findTop = (): unknown =>
  readLayers().findLast(({ isModal }) => isModal)?.key ?? container.current?.getCurrentRoute()?.key;
/** Everything that can be pressed. `onPress` is called without the event, so it may have optional parameters. */
export function Touchable({
  onPress,
  hitSlop = 0,
  ignoresDoubleTap = false,
  style,
  pressed: pressedLook = pressedStyle,
  children,
  role = 'button',
  ...rest
}: TouchableProps) {
  // While a press waits, the one before it may open a dialog or a page: an impatient finger would open that twice.
  const press = useInTurn(rest.disabled ? undefined : (top: unknown) => top === findTop() && onPress?.());
  const slop = typeof hitSlop === 'number' ? { top: hitSlop, bottom: hitSlop, left: hitSlop, right: hitSlop } : hitSlop;
  const { top = 0, bottom = 0, left = 0, right = 0 } = slop;
  const { offer, actions } = useInnerButtons(rest.disabled ? undefined : rest['aria-label'], onPress);
  return (
    <Pressable
      {...rest}
      {...actions}
      role={role}
      hitSlop={slop}
      onPress={
        onPress &&
        ((event) => {
          const isSecond = isSecondTap(event); // each one counts: the first may have been on the page before
          if (!ignoresDoubleTap || !isSecond) press(findTop());
        })
      }
      style={({ pressed }) => [style, pressed && pressedLook]}
    >
      {/* Browsers have no `hitSlop`: an element of its own makes the touch area larger. */}
      {inBrowser && hitSlop !== 0 && (
        <View style={[styles.area, { top: -top, bottom: -bottom, left: -left, right: -right }]} />
      )}
      {offer ? <OfferToOuter value={offer}>{children}</OfferToOuter> : children}
    </Pressable>
  );
}
