import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { WebView } from 'react-native-webview';
import { nowhere } from './pagesWithin';

/** What can be said to a document; it hears it by its own function `hear`. */
export interface Told {
  tell(text: string): void;
}
export interface DocumentProps {
  ref?: Ref<Told>;
  title: string;
  /** Its scripts speak by `ReactNativeWebView.postMessage`, or to the page around it. */
  html: string;
  onTold(text: string): void;
}
/** A document with scripts of its own, apart from everything that the app knows. It may begin anew at any time. */
export function Document({ ref, title, html, onTold }: DocumentProps) {
  const view = useRef<WebView>(null);
  // Phones that need room, for the camera for example, end it and leave a white page: it begins anew.
  const [life, setLife] = useState(0);
  const again = () => setLife((was) => was + 1);
  useImperativeHandle(ref, () => ({
    tell: (text) => view.current?.injectJavaScript(`hear(${JSON.stringify(text)});true`),
  }));
  return (
    <WebView
      {...nowhere}
      key={life}
      ref={view}
      onContentProcessDidTerminate={again}
      onRenderProcessGone={again}
      accessibilityLabel={title}
      source={{ html }}
      hideKeyboardAccessoryView
      keyboardDisplayRequiresUserAction={false}
      onMessage={({ nativeEvent }) => onTold(nativeEvent.data)}
      style={{ flex: 1 }}
    />
  );
}
