import { memo, useContext, useEffect, useLayoutEffect, useReducer, useRef } from 'react';
import { IsClosing } from './transitionTiming';

/** What somebody did. The first is handled and not drawn yet, the others wait. */
const turns: { by: object; isSeries: boolean; handle: () => void }[] = [];
let draw: (() => void) | undefined;
function handleFirst(): void {
  try {
    turns[0]?.handle();
  } finally {
    draw?.();
  }
}
/** Tells of the renders that follow what somebody did. */
export const PressOrder = memo(function PressOrder() {
  const [, next] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    draw = next;
    return () => {
      draw = undefined;
      turns.length = 0;
    };
  }, []);
  useEffect(() => {
    turns.shift();
    if (turns.length) queueMicrotask(handleFirst); // a sheet is drawn after the page that fills it
  });
  return null;
});

/**
 * A busy phone reports at once all that somebody did in a moment: taps, letters, Enter, the turn of a wheel. Each is
 * handled after the render that follows the one before: otherwise the second row that somebody ticks would take the tick
 * of the first away, and a remark would be saved without its last letters. `isSeries`: the letters of a field, or the steps
 * of a wheel, need only one render as long as nothing else comes between.
 */
export function useInTurn<E extends unknown[]>(
  handler?: (...event: E) => void,
  isSeries = false,
): (...event: E) => void {
  const isClosing = useContext(IsClosing);
  /** What the newest render does. Undefined: the button or field can't be used any more; null: it has gone. */
  const latest = useRef<typeof handler | null>(undefined);
  useLayoutEffect(() => void (latest.current = isClosing ? undefined : handler));
  useLayoutEffect(() => () => void (latest.current = null), []);
  return (...event) => {
    const { current: atFirst } = latest;
    // A row that a search has removed meanwhile was meant all the same, but not one that a press has removed.
    const isMeant = turns.every((turn) => turn.isSeries);
    const handle = () => (latest.current === null && isMeant ? atFirst : latest.current)?.(...event);
    const continues = isSeries && turns.length === 1 && turns[0]?.by === latest;
    if (!draw || continues) handle();
    else if (turns.push({ by: latest, isSeries, handle }) === 1) handleFirst();
  };
}
