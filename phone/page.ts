// Opens the pages within the app as a phone's web views do: each in a window of its own, which only exchanges messages
// with the app.
import type * as Esbuild from 'esbuild';
import type * as Jsdom from 'jsdom';
import { createElement, type Ref, useEffect, useImperativeHandle, useRef } from 'react';

interface PageProps {
  ref: Ref<object>;
  /** Of a page that is written in a text. */
  newSource?: { html?: string };
  javaScriptEnabled?: boolean;
  /** Of a component with "use dom": what Expo gives to its page. */
  injectedJavaScriptObject?: { EXPO_DOM_HOST_OS: string; initialProps: object };
  onMessage?(event: object): void;
}
/** The windows of all pages that were opened. */
export const pages: Jsdom.DOMWindow[] = [];

let chartScript: string | undefined;
/** The chart is the only component with "use dom". A build by Expo would take minutes. */
const bundleChart = () =>
  (chartScript ??= jest.requireActual<typeof Esbuild>('esbuild').buildSync({
    stdin: {
      contents: `
        import { registerDOMComponent } from 'expo/src/dom/dom-entry';
        import ChartPage from './src/components/charts/ChartPage';
        registerDOMComponent(ChartPage);
      `,
      resolveDir: process.cwd(),
    },
    bundle: true,
    write: false,
    resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.js'],
    define: { 'process.env.NODE_ENV': '"production"', 'process.env': '{}', __DEV__: 'false' },
    jsx: 'automatic',
  }).outputFiles[0]?.text);

/** What jsdom lacks: it neither lays out nor edits. Old Android phones lack `ResizeObserver`, too. */
function addMissing({ document, HTMLElement, HTMLCanvasElement }: Jsdom.DOMWindow): void {
  for (const side of ['clientWidth', 'clientHeight'])
    Object.defineProperty(HTMLElement.prototype, side, { value: 360 });
  HTMLCanvasElement.prototype.getContext = () => null;
  document.execCommand = document.queryCommandState = () => true;
  document.queryCommandValue = () => '';
}
export function Page({ ref, ...props }: PageProps) {
  const latestProps = useRef(props);
  useEffect(() => void (latestProps.current = props));
  const page = useRef<Jsdom.DOMWindow>(undefined);
  useEffect(() => {
    const { newSource, javaScriptEnabled = true, injectedJavaScriptObject: injected } = latestProps.current;
    const { JSDOM } = jest.requireActual<typeof Jsdom>('jsdom');
    const postMessage = (data: string) =>
      void setTimeout(() => latestProps.current.onMessage?.({ nativeEvent: { url: 'about:blank', data } }));
    const { window } = new JSDOM(newSource?.html ?? '<div id="root">', {
      runScripts: javaScriptEnabled ? 'dangerously' : undefined,
      beforeParse(opened) {
        addMissing(opened);
        opened.ReactNativeWebView = { postMessage };
        const { EXPO_DOM_HOST_OS, initialProps } = JSON.parse(JSON.stringify(injected ?? {}));
        Object.assign(opened, { $$EXPO_DOM_HOST_OS: EXPO_DOM_HOST_OS, $$EXPO_INITIAL_PROPS: initialProps });
      },
    });
    page.current = window;
    pages.push(window);
    if (injected) window.eval(bundleChart() ?? '');
    return () => window.close();
  }, []);
  useImperativeHandle(ref, () => ({ injectJavaScript: (script: string) => void page.current?.eval(script) }));
  return createElement('WebView', props);
}
