import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useOwnScroll } from '@/component/sheet/useOwnScroll';
import { isRecord } from '@/network/values';
import { onBackButton } from '@/platform/page/backButton';
import type { WebFrameHandle, WebFrameProps } from './WebFrame';
import { WebFrameView } from './webFrameView';
import { WebViewHeader } from './WebViewHeader';
import { WebViewNavigator } from './WebViewNavigator';

interface PageMessage {
  eventName: string;
  data: unknown;
  /** Answers the page. */
  postMessage: (answer: unknown) => void;
}

interface Props extends Pick<WebFrameProps, 'url' | 'landing' | 'isOwn' | 'isForgotten'> {
  /** The page wants something of the app. */
  onMessageCallback?: (message: PageMessage) => void;
  /** The user has got to another address. */
  onAddress?: (url: string) => void;
  /** For a page that nothing else leads out of: it gets a bar with this and a way to load it again. */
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

/** A web page inside the app, with the way through the pages that it leads to. */
export const WebViewPage = ({ onMessageCallback, onAddress, onClose, ...frameProps }: Props) => {
  const style = useStyle(styles);
  useOwnScroll();
  const frame = useRef<WebFrameHandle>(null);
  const [way, setWay] = useState({ canGoBack: false, canGoForward: false });
  const isFocused = usePageFocused();
  // The phone's way back leads through the pages that the user has seen, before it leads out of them.
  const goBack = useEffectEvent(() => {
    if (way.canGoBack) frame.current?.goBack();
    return way.canGoBack;
  });
  useEffect(() => (isFocused ? onBackButton(() => goBack()) : undefined), [isFocused]);
  const postMessage = (answer: unknown) => frame.current?.post(JSON.stringify(answer));
  return (
    <View style={style.page}>
      {onClose && <WebViewHeader onClose={onClose} onReload={() => frame.current?.reload()} />}
      <WebFrameView
        ref={frame}
        {...frameProps}
        onMove={({ url: address, canGoBack, canGoForward }) => {
          setWay({ canGoBack, canGoForward });
          onAddress?.(address);
        }}
        onMessage={(text) => {
          const message = readMessage(text);
          if (message) onMessageCallback?.({ ...message, postMessage });
        }}
      />
      <WebViewNavigator
        canGoBack={way.canGoBack}
        canForward={way.canGoForward}
        goBack={() => frame.current?.goBack()}
        goForward={() => frame.current?.goForward()}
      />
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
