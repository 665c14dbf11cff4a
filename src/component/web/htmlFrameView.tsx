import { WebView } from 'react-native-webview';
import { serverOrigin } from '@/platform/build/serverOrigin';
import type { HtmlFrameProps } from './HtmlFrame';

/**
 * Origin of these pages. It is not the exchange's own, whose storage and cookies third-party scripts could read. The protocol is
 * that of the servers: test servers use HTTP, and a page over HTTPS couldn't load a script from them.
 */
const isolatedOrigin = () => `${serverOrigin()?.startsWith('http:') ? 'http' : 'https'}://frame.invalid`;

/** Shows HTML that the app has created, including third-party scripts. */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => (
  <WebView
    accessibilityLabel={title}
    source={{ html, baseUrl: isolatedOrigin() }}
    thirdPartyCookiesEnabled={false}
    originWhitelist={['*']}
    onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
  />
);
