import { useContext, useEffect, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { IsClosing } from './transitionTiming';

/** What somebody did. */
interface Turn {
  by: object;
  isSeries: boolean;
  handle: () => void;
}
const waiting: Turn[] = [];
let lastHandled: Turn | undefined;
let lastDrawn: Turn | undefined;
let draw: (() => void) | undefined;
function handleNext(): void {
  while (waiting[0] && (lastHandled === lastDrawn || (waiting[0].isSeries && waiting[0].by === lastHandled?.by))) {
    lastHandled = waiting.shift();
    try {
      lastHandled?.handle();
    } finally {
      draw?.();
    }
  }
}
function watch(onChange: () => void): () => void {
  draw = onChange;
  return () => {
    if (draw === onChange) draw = undefined; // Android may open a second window before it closes the first
  };
}
/** Nothing waits for long, whatever keeps the app from drawing. */
function goOn(): void {
  lastDrawn = lastHandled;
  handleNext();
}
/** Has each turn drawn. It is a store for React, which draws the changes of one before the phone does anything else. */
export function PressOrder(): null {
  const drawn = useSyncExternalStore(watch, () => lastHandled);
  useEffect(() => {
    lastDrawn = drawn;
    queueMicrotask(handleNext); // a sheet is drawn after the page that fills it
  }, [drawn]);
  return null;
}

/**
 * A busy phone reports at once all that somebody did in a moment: taps, letters, Enter, the turn of a wheel. Each is
 * handled after the render that follows the one before: otherwise the second row that somebody ticks would take the tick
 * of the first away, and a remark would be saved without its last letters. `isSeries`: the letters of a field, or the steps
 * of a wheel, need only one render as long as nothing else comes between. Handlers can't read an event that has waited:
 * React empties it after its call.
 */
export function useInTurn<E extends unknown[]>(
  handler?: (...event: E) => void,
  isSeries = false,
): (...event: E) => void {
  const isClosing = useContext(IsClosing);
  /** What the newest render does. Undefined: the button or field can't be used any more; null: it has gone. */
  const latest = useRef<typeof handler | null>(undefined);
  useLayoutEffect(() => {
    latest.current = isClosing ? undefined : handler;
    return () => void (latest.current = null);
  });
  return (...event) => {
    const { current: atFirst } = latest;
    // A row that a search has removed meanwhile was meant all the same, but not one that a press has removed.
    const before = lastHandled === lastDrawn ? waiting : [lastHandled, ...waiting];
    const isMeant = before.every((turn) => turn?.isSeries);
    const handle = () => (latest.current === null && isMeant ? atFirst : latest.current)?.(...event);
    if (!draw) return handle();
    waiting.push({ by: latest, isSeries, handle });
    handleNext();
    if (waiting.length) setTimeout(goOn, 3000); // tests on a busy machine may need a second to draw
  };
}
