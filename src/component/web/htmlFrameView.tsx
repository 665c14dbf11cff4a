import { WebView } from 'react-native-webview';
import { serverOrigin } from '@/platform/build/serverOrigin';
import type { HtmlFrameProps } from './HtmlFrame';

/** Shows HTML that the app has created, including third-party scripts. */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => (
  <WebView
    accessibilityLabel={title}
    source={{ html, baseUrl: serverOrigin() }}
    originWhitelist={['*']}
    onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
  />
);
