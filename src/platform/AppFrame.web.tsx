import { type CSSProperties, type FocusEvent, useLayoutEffect, useRef } from 'react';
import { appWindow } from '@/platform/windowSize';
import type { FrameProps } from './AppFrame';
import { fontFamily } from './fonts';

const column: CSSProperties = {
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  overflow: 'hidden',
  height: '100%',
};
const over: CSSProperties = { position: 'absolute', inset: 0, display: 'flex', flexDirection: 'column' };
// What has the focus gets an outline for those who use the keyboard; text fields show it by their own line.
const rules = `
  @media (min-width: 481px) {
    [data-frame] { max-width: ${appWindow.width}px; max-height: ${appWindow.height}px; box-shadow: 0 8px 40px #1f243033; }
  }
  [data-layer] input, [data-layer] textarea { font-family: ${fontFamily}; }
  textarea { field-sizing: content; resize: none; }
  :focus-visible { outline: 2px solid #226BF3; outline-offset: 2px; }
  input:focus, textarea:focus, [tabindex="-1"]:focus { outline: none; }`;

/**
 * In a wide window the app is as large as on a phone, also if the window was made wide later: all lengths are those of
 * the start. What is below an open dialog is inert: neither pressed, focused nor read.
 */
export function AppFrame({ app, above }: FrameProps) {
  const frame = useRef<HTMLDivElement>(null);
  /** The element of each layer that had the focus last. */
  const focused = useRef(new WeakMap<Element, HTMLElement>());
  const top = above.findLast(({ isModal }) => isModal)?.key ?? 0;
  // The layer on top takes the focus; what had it before gets it back.
  useLayoutEffect(() => {
    const layer = frame.current?.querySelector(`[data-layer="${top}"]`);
    if (!layer || layer.contains(document.activeElement)) return;
    const before = focused.current.get(layer);
    const dialog = layer.querySelector<HTMLElement>('[aria-modal], [role="menuitem"]');
    // The field of a question gets the focus at once. In a sheet a phone's keyboard would cover the rest.
    const field = dialog?.matches('[role="alertdialog"]') ? dialog.querySelector('input') : undefined;
    // A sheet is still below the edge: the app must not scroll towards it.
    (before?.isConnected ? before : (field ?? dialog))?.focus({ preventScroll: true });
  }, [top]);
  const topAt = above.findIndex(({ key }) => key === top);
  const remember = (key: number) => ({
    'data-layer': key,
    onFocus: ({ currentTarget, target }: FocusEvent) => void focused.current.set(currentTarget, target as HTMLElement),
  });
  return (
    <div style={{ display: 'flex', height: '100dvh', width: '100%', background: '#E4E7ED' }}>
      <style>{rules}</style>
      <div ref={frame} data-frame="" style={{ ...column, width: '100%', margin: 'auto' }}>
        <div {...remember(0)} inert={topAt >= 0} style={{ ...column, flex: 1 }}>
          {app}
        </div>
        {above.map(({ key, isModal, isClosing = false, content }, at) => (
          <div
            key={key}
            {...remember(key)}
            inert={isClosing || at < topAt}
            aria-hidden={isClosing}
            style={{ ...over, pointerEvents: isModal ? 'auto' : 'none' }}
          >
            {content}
          </div>
        ))}
      </div>
    </div>
  );
}
