import { WebView } from 'react-native-webview';

/** A page of the web within a screen. */
export const WebPage = ({ address }: { address: string }) => <WebView source={{ uri: address }} style={{ flex: 1 }} />;
