import { render } from '@testing-library/react-native';
import type * as Jsdom from 'jsdom';
import { createRef, type Ref, useImperativeHandle } from 'react';
import type { WebViewProps } from 'react-native-webview';
import { HtmlDocument, type DocumentHandle } from '@/platform/HtmlDocument';
import { editorPage } from './editorPage';

let mockPage: Jsdom.JSDOM;
jest.mock('react-native-webview', () => ({
  WebView({ ref, source, onMessage }: WebViewProps & { ref: Ref<object> }) {
    const { JSDOM } = jest.requireActual<typeof Jsdom>('jsdom');
    mockPage = new JSDOM((source as { html: string }).html, {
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

test('on a phone the editor shows the description that the app sends, without what is hostile in it', () => {
  const page = createRef<DocumentHandle>();
  const onTold = jest.fn();
  render(<HtmlDocument ref={page} title="" html={editorPage('', '')} onTold={onTold} />);
  expect(onTold).toHaveBeenCalledWith('{"is":"ready"}');
  const hostile =
    '<form><input name="nodeName"></form><a href="javascript:x()" style="position: fixed">点</a><img src="x:y"><script>x()</script>';
  const html = `<p style="color: red; position: fixed" onclick="x()">每天现磨<img src="http://a/b.png"></p>${hostile}`;
  page.current?.tell(JSON.stringify({ do: 'open', html }));
  expect(mockPage.window.document.getElementById('text')?.innerHTML).toBe(
    '<p style="color: red;">每天现磨<img src="https://a/b.png"></p><a>点</a>',
  );
});
