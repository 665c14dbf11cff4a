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
 * Android's web views share what pages store beside their cookies, and never forget it: each site begins anew in each view. It
 * still finds what it has stored itself when it comes back from another one.
 */
const beginAnew = `try {
  if (!sessionStorage.getItem('hasBegun')) localStorage.clear();
  sessionStorage.setItem('hasBegun', '1');
} catch {}`;

/** A page of a web site inside the app. Developers can inspect it once they have turned that on. */
export const WebFrameView = ({ ref, url, landing, isOwn, isForgotten, onMove, onMessage }: WebFrameProps) => {
  const view = useRef<WebView>(null);
  const { cover } = useStyle(styles);
  const renderInstead = (isLoading: boolean) => () => (
    <View style={cover}>
      <PageLoadingOrError isLoading={isLoading} onRetry={() => view.current?.reload()} />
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
      // The view itself would tell of codes and domains, in English.
      renderError={renderInstead(false)}
      renderLoading={renderInstead(true)}
      // No sign-out reaches the cookies of an iPhone's web views.
      incognito={isForgotten || Constants.isIos}
      injectedJavaScriptBeforeContentLoaded={beginAnew}
      webviewDebuggingEnabled={Constants.devDebugWebviewEnable}
      originWhitelist={['https://*', 'http://*', ...(landing ? [`${landing}*`] : [])]}
      onShouldStartLoadWithRequest={(place) => {
        const hasLanded = landing !== undefined && place.url.startsWith(landing);
        if (hasLanded) onMove(place);
        if (hasLanded) return false;
        const host = readWebLink(place.url)?.host;
        if (!isOwn || !place.isTopFrame || host === undefined || isOwnHost(host)) return true;
        openUrl(place.url).catch(showErrorToast);
        return false;
      }}
      onNavigationStateChange={onMove}
      onMessage={({ nativeEvent }) => {
        if (originOf(nativeEvent.url) === originOf(url)) onMessage(nativeEvent.data);
      }}
    />
  );
};

const styles = createStyles((t) => ({ cover: { ...StyleSheet.absoluteFill, backgroundColor: t.bg } }));
