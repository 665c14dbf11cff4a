import { useImperativeHandle, useRef } from 'react';
import { WebView } from 'react-native-webview';
import { Constants } from '@/platform/constants';
import type { WebFrameProps } from './WebFrame';

const originOf = (url: string) => /^https?:\/\/[^/?#]+/i.exec(url)?.[0].toLowerCase();

/** A page of a web site inside the app. Developers can inspect it once they have turned that on. */
export const WebFrameView = ({ ref, url, landing, onMove, onMessage }: WebFrameProps) => {
  const view = useRef<WebView>(null);
  useImperativeHandle(ref, () => ({
    goBack: () => view.current?.goBack(),
    goForward: () => view.current?.goForward(),
    reload: () => view.current?.reload(),
    post: (text) => view.current?.postMessage(text),
  }));
  return (
    <WebView
      ref={view}
      source={{ uri: url }}
      webviewDebuggingEnabled={Constants.devDebugWebviewEnable}
      originWhitelist={['https://*', 'http://*', ...(landing ? [`${landing}*`] : [])]}
      onShouldStartLoadWithRequest={(place) => {
        const hasLanded = landing !== undefined && place.url.startsWith(landing);
        if (hasLanded) onMove(place);
        return !hasLanded;
      }}
      onNavigationStateChange={onMove}
      onMessage={({ nativeEvent }) => {
        if (originOf(nativeEvent.url) === originOf(url)) onMessage(nativeEvent.data);
      }}
    />
  );
};
