import { useEffect, useState } from 'react';
import { prefersReducedMotion } from '@/platform/reducedMotion';
import { TRANSITION_TIME } from './transitionTiming';

interface Shown<T> {
  item: T;
  isClosing: boolean;
}
/** All open overlays, and those that have just closed: these are drawn until their transition has ended. */
export function useExiting<T extends { key: number }>(
  open: readonly T[],
  hasExitTransition: (item: T) => boolean = () => true,
): Shown<T>[] {
  const [{ previous, closing }, set] = useState({ previous: open, closing: [] as readonly T[] });
  if (previous !== open) {
    const isOpen = ({ key }: T) => open.some((item) => item.key === key);
    const closed = prefersReducedMotion() ? [] : previous.filter((item) => !isOpen(item) && hasExitTransition(item));
    set({ previous: open, closing: closed.length ? [...closing, ...closed] : closing });
  }
  useEffect(() => {
    if (!closing.length) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const remove = () =>
      set((current) => ({ ...current, closing: current.closing.filter((item) => !closing.includes(item)) }));
    // The transition begins with the next frame, which a busy phone draws late.
    const frame = requestAnimationFrame(() => void (timer = setTimeout(remove, TRANSITION_TIME)));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [closing]);
  return [
    ...open.map((item) => ({ item, isClosing: false })),
    ...closing.map((item) => ({ item, isClosing: true })),
  ].toSorted((a, b) => a.item.key - b.item.key);
}
