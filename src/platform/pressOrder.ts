import { memo, useContext, useEffect, useLayoutEffect, useReducer, useRef } from 'react';
import { IsClosing } from './transitionTiming';

/** The first one is being handled, the others wait. */
const presses: (() => void)[] = [];
let draw: (() => void) | undefined;
function pressFirst(): void {
  try {
    presses[0]?.();
  } finally {
    draw?.();
  }
}
/** Tells of the renders that follow the presses. */
export const PressOrder = memo(function PressOrder() {
  const [, next] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    draw = next;
    return () => {
      draw = undefined;
      presses.length = 0;
    };
  }, []);
  useEffect(() => {
    presses.shift();
    if (presses.length) queueMicrotask(pressFirst); // a sheet is drawn after the page that fills it
  });
  return null;
});

/**
 * A busy phone reports several taps at once. Each is handled after the render that follows the one before: otherwise the
 * second row that somebody ticks would take the tick of the first away.
 */
export function usePressInTurn(onPress?: () => void): () => void {
  const isClosing = useContext(IsClosing);
  /** What the button does after the newest render; nothing once it can't be pressed any more. */
  const latest = useRef<() => void>(undefined);
  useLayoutEffect(() => {
    latest.current = isClosing ? undefined : onPress;
    return () => void (latest.current = undefined);
  });
  const press = () => latest.current?.();
  return () => {
    if (!draw) press();
    else if (presses.push(press) === 1) pressFirst();
  };
}
