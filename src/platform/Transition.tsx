import { type Ref, useContext, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, type View, type ViewProps } from 'react-native';
import { prefersReducedMotion } from './reducedMotion';
import { EASING_CURVE, IsClosing, TRANSITION_TIME } from './transitionTiming';
import { appWindow } from './windowSize';

/** Lets a finger drag an overlay down. */
export interface DragControl {
  /** Moves it down by this distance, and gives the part of its height that this is. */
  drag: (distance: number) => number;
  /** Returns it to its place. */
  release: () => void;
}
export interface TransitionProps extends ViewProps {
  /** How it comes. It goes the other way round. */
  effect: 'slideUp' | 'slideDown' | 'fade' | 'zoom';
  /** How long it takes to come, in milliseconds. */
  duration?: number;
  /** Null once its overlay has closed. */
  dragControl?: Ref<DragControl | null>;
}
const easing = Easing.bezier(...EASING_CURVE);

/** The animated value while the overlay is hidden; 0: it is in its place. */
const hiddenValue = (effect: TransitionProps['effect'], height = appWindow.height): number =>
  effect === 'slideUp' ? height : effect === 'slideDown' ? -height : 1;
function styleOf(effect: TransitionProps['effect'], value: Animated.Value) {
  if (effect === 'slideUp' || effect === 'slideDown') return { transform: [{ translateY: value }] };
  const from1To = (end: number) => value.interpolate({ inputRange: [0, 1], outputRange: [1, end] });
  return effect === 'fade' ? { opacity: from1To(0) } : { opacity: from1To(0), transform: [{ scale: from1To(0.94) }] };
}
/**
 * Animates whatever opens above a page, when it comes and when it goes. This runs on the phone's own thread, so a busy
 * app doesn't stop it. For users who want less motion there is no animation.
 */
export function Transition({ effect, duration = TRANSITION_TIME, dragControl, style, ...view }: TransitionProps) {
  const isClosing = useContext(IsClosing);
  const box = useRef<View>(null);
  const [value] = useState(
    () =>
      new Animated.Value(prefersReducedMotion() ? 0 : hiddenValue(effect), {
        useNativeDriver: !prefersReducedMotion(),
      }),
  );
  const [animatedStyle] = useState(() => styleOf(effect, value));
  const measureHeight = () => (box.current as { offsetHeight?: number } | null)?.offsetHeight || appWindow.height;
  const animate = (toValue: number, time: number) =>
    Animated.timing(value, { toValue, duration: time, easing, useNativeDriver: true }).start();
  const showOrHide = useEffectEvent((hides: boolean) => {
    if (prefersReducedMotion()) return;
    if (hides) return animate(hiddenValue(effect, measureHeight()), TRANSITION_TIME);
    value.setValue(hiddenValue(effect, measureHeight()));
    animate(0, duration);
  });
  useLayoutEffect(() => showOrHide(isClosing), [isClosing]);
  useImperativeHandle<DragControl | null, DragControl | null>(dragControl, () => {
    if (isClosing) return null;
    const drag = (distance: number) => {
      value.setValue(Math.max(0, distance));
      return distance / measureHeight();
    };
    return { drag, release: () => animate(0, prefersReducedMotion() ? 0 : TRANSITION_TIME) };
  });
  return (
    <Animated.View
      needsOffscreenAlphaCompositing // otherwise Android would let the parts of a fading box shine through each other
      {...view}
      ref={box}
      // A busy phone reports the second tap of a double tap when the first one has closed this already.
      onStartShouldSetResponderCapture={() => isClosing}
      style={[style, animatedStyle]}
    />
  );
}
