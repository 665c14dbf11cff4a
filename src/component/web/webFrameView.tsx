import { useImperativeHandle, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import { createStyles, useStyle } from '@/base/theme/styles';
import { readWebLink } from '@/component/link/webLink';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { showErrorToast } from '@/component/toast/toast';
import { isOwnHost } from '@/network/host/ownHost';
import { Constants } from '@/platform/build/constants';
import { openUrl } from '@/platform/otherApps/openUrl';
import type { WebFrameProps } from './WebFrame';

const originOf = (url: string) => /^https?:\/\/[^/?#]+/i.exec(url)?.[0].toLowerCase();

/**
 * On Android, all web views share their local storage, and it is never cleared. Each site therefore starts with an empty one in
 * each view, but keeps its data when the user returns from another site.
 */
const clearStorageOnce = `try {
  if (!sessionStorage.getItem('hasBegun')) localStorage.clear();
  sessionStorage.setItem('hasBegun', '1');
} catch {}`;

/** A website inside the app. Developers can inspect it if debugging is turned on. */
export const WebFrameView = ({
  ref,
  url,
  landing,
  isOwn,
  isIncognito,
  onMove,
  onLoad,
  onMessage,
}: WebFrameProps) => {
  const view = useRef<WebView<object>>(null);
  const { cover } = useStyle(styles);
  const renderCover = (props: { isLoading: boolean }) => () => (
    <View style={cover}>
      <PageLoadingOrError {...props} onRetry={() => view.current?.reload()} />
    </View>
  );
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
      // The default error view would show error codes and domains, in English.
      renderError={renderCover({ isLoading: false })}
      renderLoading={renderCover({ isLoading: true })}
      // Cookies in iOS web views can't be cleared on sign-out.
      incognito={isIncognito || Constants.isIos}
      injectedJavaScriptBeforeContentLoaded={clearStorageOnce}
      webviewDebuggingEnabled={Constants.devDebugWebviewEnable}
      // Addresses outside this list would open in other apps, without a call of the function below.
      originWhitelist={['https://*', 'http://*', ...(landing ? [`${landing}*`] : [])]}
      onShouldStartLoadWithRequest={(request) => {
        // `landing` is the address to which an external site redirects when the user is done there, such as after connecting an
        // account. It is reported to the caller, but never opened.
        const hasLanded = landing !== undefined && request.url.startsWith(landing);
        if (hasLanded) {
          onMove(request);
          return false;
        }
        // Links from our own pages to other sites open in the browser: inside the app, those sites could use the camera.
        const host = readWebLink(request.url)?.host;
        const isExternal = host !== undefined && !isOwnHost(host);
        const opensInBrowser = isOwn && request.isTopFrame && isExternal;
        if (!opensInBrowser) return true;
        openUrl(request.url).catch(showErrorToast);
        return false;
      }}
      onNavigationStateChange={onMove}
      onLoad={onLoad}
      onMessage={({ nativeEvent }) => {
        if (originOf(nativeEvent.url) === originOf(url)) onMessage(nativeEvent.data);
      }}
    />
  );
};

const styles = createStyles((t) => ({ cover: { ...StyleSheet.absoluteFill, backgroundColor: t.bg } }));
