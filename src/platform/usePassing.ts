import { useEffect, useState } from 'react';
import { TIME } from './leaving';
import { prefersReducedMotion } from './motion';

interface Passing<T> {
  of: T;
  /** It has closed. */
  left: boolean;
}
/** All that is open, and what closed a moment ago: that is still drawn, to be seen leaving. */
export function usePassing<T extends { key: number }>(
  open: readonly T[],
  isSeen: (closed: T) => boolean = () => true,
): Passing<T>[] {
  const [{ was, closed }, set] = useState({ was: open, closed: [] as readonly T[] });
  if (was !== open) {
    const isOpen = ({ key }: T) => open.some((one) => one.key === key);
    const now = prefersReducedMotion() ? [] : was.filter((one) => !isOpen(one) && isSeen(one));
    set({ was: open, closed: now.length ? [...closed, ...now] : closed });
  }
  useEffect(() => {
    if (!closed.length) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const forget = () => set((now) => ({ ...now, closed: now.closed.filter((one) => !closed.includes(one)) }));
    // The movement begins with the next picture, which a busy phone draws late.
    const frame = requestAnimationFrame(() => void (timer = setTimeout(forget, TIME)));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [closed]);
  return [...open.map((of) => ({ of, left: false })), ...closed.map((of) => ({ of, left: true }))].toSorted(
    (a, b) => a.of.key - b.of.key,
  );
}
