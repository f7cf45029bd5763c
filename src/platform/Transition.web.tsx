import { useContext, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import { prefersReducedMotion } from '@/platform/reducedMotion';
import type { DragControl, TransitionProps } from './Transition';
export type { DragControl } from './Transition';
import { EASING_CURVE, IsClosing, TRANSITION_TIME } from './transitionTiming';

const HIDDEN: Record<TransitionProps['effect'], Keyframe> = {
  slideUp: { transform: 'translateY(100%)' },
  slideDown: { transform: 'translateY(-100%)' },
  fade: { opacity: 0 },
  zoom: { opacity: 0, transform: 'scale(0.94)' },
};
/** An empty keyframe: the element as it is just now. */
const AS_IT_IS: Keyframe = {};
const easing = `cubic-bezier(${EASING_CURVE.join()})`;

/**
 * Animates whatever opens above a page, when it comes and when it goes. The browser does this by itself, so a busy app
 * doesn't stop it. For users who want less motion there is no animation.
 */
export function Transition({ effect, duration = TRANSITION_TIME, dragControl, ...view }: TransitionProps) {
  const isClosing = useContext(IsClosing);
  const box = useRef<View>(null);
  const element = () => box.current as unknown as HTMLElement;
  const animate = (start: Keyframe, end: Keyframe, time: number) => {
    if (!prefersReducedMotion())
      element().animate([start, end], { duration: time, easing, fill: isClosing ? 'forwards' : 'none' });
  };
  const showOrHide = useEffectEvent((hides: boolean) =>
    hides ? animate(AS_IT_IS, HIDDEN[effect], TRANSITION_TIME) : animate(HIDDEN[effect], AS_IT_IS, duration),
  );
  useLayoutEffect(() => showOrHide(isClosing), [isClosing]);
  useImperativeHandle<DragControl | null, DragControl | null>(dragControl, () => {
    if (isClosing) return null;
    const drag = (distance: number) => {
      element().style.transform = `translateY(${Math.max(0, distance)}px)`;
      return distance / element().offsetHeight;
    };
    const release = () => {
      const { style } = element();
      const { transform } = style;
      style.transform = '';
      animate({ transform }, AS_IT_IS, TRANSITION_TIME);
    };
    return { drag, release };
  });
  return <View {...view} ref={box} />;
}
