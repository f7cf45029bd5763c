import { type Ref, useContext, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, type View, type ViewProps } from 'react-native';
import { CURVE, Leaving, TIME } from './leaving';
import { prefersReducedMotion } from './motion';
import { appWindow } from './window';

/** What a finger does with something that moves. */
export interface Hand {
  /** Takes it down so far, and gives the part of its height that this is. */
  carry: (by: number) => number;
  /** Lets it return to its place. */
  release: () => void;
}
export interface MovingProps extends ViewProps {
  /** From where it comes, and to where it leaves. What is "faint" or "small" at first is in its place already. */
  from: 'below' | 'above' | 'faint' | 'small';
  time?: number;
  /** Null once its overlay has closed. */
  hand?: Ref<Hand | null>;
}
const easing = Easing.bezier(...CURVE);

/** How far something is from its place before it comes, and after it has left. */
const farthest = (from: MovingProps['from'], height = appWindow.height): number =>
  from === 'below' ? height : from === 'above' ? -height : 1;
function lookOf(from: MovingProps['from'], far: Animated.Value) {
  if (from === 'below' || from === 'above') return { transform: [{ translateY: far }] };
  const to = (end: number) => far.interpolate({ inputRange: [0, 1], outputRange: [1, end] });
  return from === 'faint' ? { opacity: to(0) } : { opacity: to(0), transform: [{ scale: to(0.94) }] };
}
/**
 * All that opens above a page comes and goes by this, on the phone's own thread: the app may be busy meanwhile. For
 * users who want less motion it is simply there.
 */
export function Moving({ from, time = TIME, hand, style, ...view }: MovingProps) {
  const leaves = useContext(Leaving);
  const box = useRef<View>(null);
  const [far] = useState(
    () => new Animated.Value(prefersReducedMotion() ? 0 : farthest(from), { useNativeDriver: !prefersReducedMotion() }),
  );
  const [look] = useState(() => lookOf(from, far));
  const measure = () => (box.current as { offsetHeight?: number } | null)?.offsetHeight || appWindow.height;
  const go = (toValue: number, duration: number) =>
    Animated.timing(far, { toValue, duration, easing, useNativeDriver: true }).start();
  const pass = useEffectEvent((isClosed: boolean) => {
    if (prefersReducedMotion()) return;
    if (isClosed) return go(farthest(from, measure()), TIME);
    far.setValue(farthest(from, measure()));
    go(0, time);
  });
  useLayoutEffect(() => pass(leaves), [leaves]);
  useImperativeHandle<Hand | null, Hand | null>(hand, () => {
    if (leaves) return null;
    const carry = (by: number) => {
      far.setValue(Math.max(0, by));
      return by / measure();
    };
    return { carry, release: () => go(0, prefersReducedMotion() ? 0 : TIME) };
  });
  return (
    <Animated.View
      needsOffscreenAlphaCompositing // otherwise Android would let the parts of a fading box shine through each other
      {...view}
      ref={box}
      // A busy phone reports the second tap of a double tap when the first one has closed this already.
      onStartShouldSetResponderCapture={() => leaves}
      style={[style, look]}
    />
  );
}
