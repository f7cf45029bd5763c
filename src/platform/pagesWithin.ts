import type { WebViewProps } from 'react-native-webview';

/**
 * Where a page within the app may lead. The library hands all that its own list leaves out to other apps, without a
 * press, so the list takes everything, and what isn't meant is refused.
 */
const leadsTo = (meant: RegExp): WebViewProps => ({
  originWhitelist: ['*'],
  onShouldStartLoadWithRequest: ({ url }) => meant.test(url),
  setSupportMultipleWindows: false,
});
export const safePages = leadsTo(/^(https:|about:)/i);
export const nowhere = leadsTo(/^about:/i);
