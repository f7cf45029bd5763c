import { createScrollGroup, type ScrollGroup } from './horizontalScroll';
import { drawnRows } from './visibleRows';

/** How far a page has been scrolled: its tables draw only the rows in view. Scrolling redraws nothing else. */
export interface PageView {
  /** The pieces from top to bottom. */
  order: (pieces: readonly string[]) => void;
  place: (piece: string, height: number) => void;
  scroll: (top: number, height: number) => void;
  /** Which rows of a piece are to be drawn. */
  rows: (piece: string, row: number) => readonly [from: number, to: number];
  watch: (listener: () => void) => () => void;
  /** What moves sideways together in a table: its titles and its rows. */
  sideways: (table: string) => ScrollGroup;
}
export function pageView(): PageView {
  let order: readonly string[] = [];
  const heights = new Map<string, number>();
  const watchers = new Set<() => void>();
  const drawnRanges = new Map<string, readonly [number, number]>();
  const groups = new Map<string, ScrollGroup>();
  let view = { top: 0, height: 800 };
  const notify = () => watchers.forEach((one) => one());
  /** Where each piece begins; computed again when a height has changed. */
  let tops: Map<string, number> | undefined;
  const topOf = (piece: string): number => {
    if (!tops) {
      tops = new Map();
      let top = 0;
      for (const key of order) {
        tops.set(key, top);
        top += heights.get(key) ?? 0;
      }
    }
    return tops.get(piece) ?? 0;
  };
  // Hundreds of pieces report their heights at the same moment, but the tables are told only once.
  let isWaiting = false;
  const notifyOnce = () => {
    if (isWaiting) return;
    isWaiting = true;
    queueMicrotask(() => {
      isWaiting = false;
      notify();
    });
  };
  return {
    order(pieces) {
      order = pieces;
      tops = undefined;
    },
    place(piece, height) {
      if (heights.get(piece) === height) return;
      heights.set(piece, height);
      tops = undefined;
      notifyOnce();
    },
    scroll(top, height) {
      view = { top, height };
      notify();
    },
    rows(piece, row) {
      const range = drawnRows(view.top - topOf(piece), view.height, row);
      const previous = drawnRanges.get(piece);
      if (previous && previous[0] === range[0] && previous[1] === range[1]) return previous;
      drawnRanges.set(piece, range);
      return range;
    },
    watch(listener) {
      watchers.add(listener);
      return () => void watchers.delete(listener);
    },
    sideways(table) {
      const group = groups.get(table) ?? createScrollGroup();
      groups.set(table, group);
      return group;
    },
  };
}
