import { useImperativeHandle, useRef } from 'react';
import { WebView } from 'react-native-webview';
import { Constants } from '@/platform/constants';
import type { WebFrameProps } from './WebFrame';

const originOf = (url: string) => /^https?:\/\/[^/?#]+/i.exec(url)?.[0].toLowerCase();

/** A page of a web site inside the app. Developers can inspect it once they have turned that on. */
export const WebFrameView = ({ ref, url, onMove, onMessage }: WebFrameProps) => {
  const view = useRef<WebView>(null);
  useImperativeHandle(ref, () => ({
    goBack: () => view.current?.goBack(),
    goForward: () => view.current?.goForward(),
    post: (text) => view.current?.postMessage(text),
  }));
  return (
    <WebView
      ref={view}
      source={{ uri: url }}
      webviewDebuggingEnabled={Constants.devDebugWebviewEnable}
      originWhitelist={['https://*', 'http://*']}
      onNavigationStateChange={onMove}
      onMessage={({ nativeEvent }) => {
        if (originOf(nativeEvent.url) === originOf(url)) onMessage(nativeEvent.data);
      }}
    />
  );
};
