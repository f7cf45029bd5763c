import { memo, useEffect, useReducer } from 'react';

const waiting: (() => void)[] = [];
let isDrawn = true;
let draw: (() => void) | undefined;
/**
 * A busy phone reports several taps at once. Each is handled after the render that follows the one before: otherwise the
 * second row that somebody ticks would take the tick of the first away.
 */
export function pressInTurn(press: () => void): void {
  if (!isDrawn) return void waiting.push(press);
  isDrawn = draw === undefined;
  try {
    press();
  } finally {
    draw?.();
  }
}
function pressNext(): void {
  isDrawn = true;
  const press = waiting.shift();
  if (press) pressInTurn(press);
}
/** Tells `pressInTurn` of the renders that it asks for. */
export const PressOrder = memo(function PressOrder() {
  const [, next] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    draw = next;
    return () => {
      draw = undefined;
      isDrawn = true;
      waiting.length = 0;
    };
  }, []);
  useEffect(() => {
    if (waiting.length) queueMicrotask(pressNext); // a sheet is drawn after the page that fills it
    else isDrawn = true;
  });
  return null;
});
