import { WebView } from 'react-native-webview';
import { serverOrigin } from '@/platform/build/serverOrigin';
import type { HtmlFrameProps } from './HtmlFrame';

/** A page that the app has written, with scripts of others in it. */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => (
  <WebView
    accessibilityLabel={title}
    source={{ html, baseUrl: serverOrigin() }}
    originWhitelist={['*']}
    onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
  />
);
