import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { createStyles, useStyle } from '@/base/theme/styles';
import { usePreventSheetDrag } from '@/component/sheet/usePreventSheetDrag';
import { isRecord } from '@/network/values';
import { onBackButton } from '@/platform/page/backButton';
import { useLoadReport } from './useLoadReport';
import type { WebFrameHandle, WebFrameProps } from './WebFrame';
import { WebFrameView } from './webFrameView';
import { WebViewHeader } from './WebViewHeader';
import { WebViewNavigator } from './WebViewNavigator';

interface PageMessage {
  eventName: string;
  data: unknown;
  /** Sends a reply to the page. */
  postMessage: (response: unknown) => void;
}

interface Props extends Pick<WebFrameProps, 'url' | 'landing' | 'isOwn' | 'isIncognito'> {
  /** Called when the page sends a request to the app. */
  onMessageCallback?: (message: PageMessage) => void;
  /** Called when the user has navigated to another address. */
  onAddress?: (url: string) => void;
  /** For a page without another way to leave it. It gets a bar with a close and a reload button. */
  onClose?: () => void;
}

const readMessage = (text: string) => {
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) && typeof message.eventName === 'string'
      ? { eventName: message.eventName, data: message.data }
      : undefined;
  } catch {
    return undefined;
  }
};

/** A web page inside the app, with back and forward buttons. */
export const WebViewPage = ({ onMessageCallback, onAddress, onClose, ...frameProps }: Props) => {
  const style = useStyle(styles);
  usePreventSheetDrag();
  const reportLoaded = useLoadReport(frameProps.url, frameProps.isOwn);
  const frame = useRef<WebFrameHandle>(null);
  const [history, setHistory] = useState({ canGoBack: false, canGoForward: false });
  const isFocused = usePageFocused();
  // The system back button first goes back through the visited pages, and then leaves the web view.
  const goBack = useEffectEvent(() => {
    if (history.canGoBack) frame.current?.goBack();
    return history.canGoBack;
  });
  useEffect(() => (isFocused ? onBackButton(() => goBack()) : undefined), [isFocused]);
  const postMessage = (response: unknown) => frame.current?.post(JSON.stringify(response));
  return (
    <View style={style.page}>
      {onClose && <WebViewHeader onClose={onClose} onReload={() => frame.current?.reload()} />}
      <WebFrameView
        ref={frame}
        {...frameProps}
        onLoad={reportLoaded}
        onMove={({ url: address, canGoBack, canGoForward }) => {
          setHistory({ canGoBack, canGoForward });
          onAddress?.(address);
        }}
        onMessage={(text) => {
          const message = readMessage(text);
          if (message) onMessageCallback?.({ ...message, postMessage });
        }}
      />
      <WebViewNavigator
        canGoBack={history.canGoBack}
        canForward={history.canGoForward}
        goBack={() => frame.current?.goBack()}
        goForward={() => frame.current?.goForward()}
      />
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
