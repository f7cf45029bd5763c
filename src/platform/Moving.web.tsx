import { useContext, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import { CURVE, Leaving, TIME } from './leaving';
import { prefersReducedMotion } from './motion';
import type { Hand, MovingProps } from './Moving';

const AWAY: Record<MovingProps['from'], Keyframe> = {
  below: { transform: 'translateY(100%)' },
  above: { transform: 'translateY(-100%)' },
  faint: { opacity: 0 },
  small: { opacity: 0, transform: 'scale(0.94)' },
};
const easing = `cubic-bezier(${CURVE.join()})`;

/**
 * All that opens above a page comes and goes by this. The browser moves it by itself: the app may be busy meanwhile. For
 * users who want less motion it is simply there.
 */
export function Moving({ from, time = TIME, hand, ...view }: MovingProps) {
  const leaves = useContext(Leaving);
  const box = useRef<View>(null);
  const element = () => box.current as unknown as HTMLElement;
  // An empty keyframe is where the element is just now.
  const go = (start: Keyframe, end: Keyframe, duration: number) => {
    if (!prefersReducedMotion())
      element().animate([start, end], { duration, easing, fill: leaves ? 'forwards' : 'none' });
  };
  const pass = useEffectEvent((isClosed: boolean) => (isClosed ? go({}, AWAY[from], TIME) : go(AWAY[from], {}, time)));
  useLayoutEffect(() => pass(leaves), [leaves]);
  useImperativeHandle<Hand | null, Hand | null>(hand, () => {
    if (leaves) return null;
    const carry = (by: number) => {
      element().style.transform = `translateY(${Math.max(0, by)}px)`;
      return by / element().offsetHeight;
    };
    const release = () => {
      const { style } = element();
      const { transform } = style;
      style.transform = '';
      go({ transform }, {}, TIME);
    };
    return { carry, release };
  });
  return <View {...view} ref={box} />;
}
