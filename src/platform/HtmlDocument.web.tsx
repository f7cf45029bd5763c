import { useEffect, useImperativeHandle, useRef } from 'react';
import type { DocumentProps } from './HtmlDocument';
export type { DocumentHandle } from './HtmlDocument';

/** Without "allow-same-origin" nothing in it reaches the sign-in or the storage of the page. */
export function HtmlDocument({ ref, title, html, onTold }: DocumentProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  useImperativeHandle(ref, () => ({
    tell(text) {
      frame.current?.contentWindow?.focus();
      frame.current?.contentWindow?.postMessage(text, '*');
    },
  }));
  useEffect(() => {
    const onMessage = ({ source, data }: MessageEvent) => {
      if (source === frame.current?.contentWindow && typeof data === 'string') onTold(data);
    };
    window.addEventListener('message', onMessage);
    return () => window.removeEventListener('message', onMessage);
  }, [onTold]);
  return <iframe ref={frame} title={title} srcDoc={html} sandbox="allow-scripts" style={{ flex: 1, border: 0 }} />;
}
