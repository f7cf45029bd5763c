import { type RefObject, useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import type { DragControl } from '@/platform/Transition';

/** In points per millisecond. */
const FLICK_SPEED = 0.5;
const styles = StyleSheet.create({
  /** Otherwise a browser would scroll, or mark the texts. */
  held: { touchAction: 'none', userSelect: 'none' } as ViewStyle,
});
interface DragHandleProps extends ViewProps {
  panel: RefObject<DragControl | null>;
  /** Absent: the panel gives way a little, and returns. */
  onClose?: () => void;
}
/** By this a finger draws a panel down. Past a third of its height, or after a quick flick, it closes. */
export function DragHandle({ panel, onClose, style, ...view }: DragHandleProps) {
  const touch = useRef({ finger: '', from: 0, at: 0, time: 0, speed: 0 });
  const begin = ({ nativeEvent: { identifier: finger, pageY, timestamp } }: GestureResponderEvent) => {
    touch.current = { finger, from: pageY, at: pageY, time: timestamp, speed: 0 };
    return false;
  };
  const follow = ({ nativeEvent: { identifier, pageY, timestamp } }: GestureResponderEvent) => {
    const { finger, from, at, time, speed } = touch.current;
    if (identifier !== finger) return; // Android also reports those that touch the screen elsewhere
    const now = (pageY - at) / Math.max(1, timestamp - time);
    touch.current = { finger, from, at: pageY, time: timestamp, speed: speed ? (speed + now) / 2 : now };
    panel.current?.drag((pageY - from) * (onClose ? 1 : 0.15));
  };
  // If closing leads to a question, the panel returns to its place.
  const release = () => void requestAnimationFrame(() => panel.current?.release());
  const end = ({ nativeEvent: { timestamp } }: GestureResponderEvent) => {
    const { from, at, time, speed } = touch.current;
    const isFlicked = speed > FLICK_SPEED && timestamp - time < 100;
    if (onClose && (isFlicked || Number(panel.current?.drag(at - from)) > 1 / 3)) onClose();
    release();
  };
  return (
    <View
      {...view}
      style={[styles.held, style]}
      onStartShouldSetResponderCapture={begin}
      onStartShouldSetResponder={() => true}
      // A press on one of its buttons has become a swipe.
      onMoveShouldSetResponder={({ nativeEvent: { identifier, pageY } }) =>
        identifier === touch.current.finger && pageY - touch.current.from > 8
      }
      onResponderTerminationRequest={() => false}
      onResponderMove={follow}
      onResponderRelease={end}
      onResponderTerminate={release}
    />
  );
}
