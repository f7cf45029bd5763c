import type { Box } from './measureView';
export type { Box } from './measureView';

/** Within the phone frame, which a wide window shows in its middle. */
export function boxOf(view: unknown): Promise<Box> {
  const box = (view as HTMLElement).getBoundingClientRect();
  const frame = document.querySelector('[data-layer]')?.getBoundingClientRect();
  const { width, height } = box;
  return Promise.resolve({ x: box.x - (frame?.x ?? 0), y: box.y - (frame?.y ?? 0), width, height });
}
