import { render } from '@testing-library/react-native';
import type { JSDOM } from 'jsdom';
import { createRef, type Ref, useImperativeHandle } from 'react';
import type { WebViewProps } from 'react-native-webview';
import { Document, type DocumentHandle } from '@/platform/Document';
import { editorPage } from './editorPage';

let mockPage: JSDOM;
jest.mock('react-native-webview', () => ({
  WebView({ ref, source, onMessage }: WebViewProps & { ref: Ref<object> }) {
    const { JSDOM: Page } = jest.requireActual('jsdom');
    mockPage = new Page((source as { html: string }).html, {
      runScripts: 'dangerously',
      beforeParse(window) {
        Object.assign(window, {
          ReactNativeWebView: { postMessage: (data: string) => onMessage?.({ nativeEvent: { data } } as never) },
        });
        window.document.execCommand = () => true;
      },
    });
    useImperativeHandle(ref, () => ({ injectJavaScript: (script: string) => mockPage.window.eval(script) }));
    return null;
  },
}));

test('on a phone the editor shows the description that the app sends', () => {
  const page = createRef<DocumentHandle>();
  const onTold = jest.fn();
  render(<Document ref={page} title="" html={editorPage('', '')} onTold={onTold} />);
  expect(onTold).toHaveBeenCalledWith('{"is":"ready"}');
  page.current?.tell(JSON.stringify({ do: 'open', html: '每天现磨' }));
  expect(mockPage.window.document.getElementById('text')?.innerHTML).toBe('每天现磨');
});
