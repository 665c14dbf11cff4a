import { useImperativeHandle, useRef, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { readWebLink } from '@/component/link/webLink';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { showErrorToast } from '@/component/toast/toast';
import { openUrl } from '@/platform/otherApps/openUrl';
import { IsolatedFrame } from './IsolatedFrame';
import { OwnSitesFrame } from './OwnSitesFrame';
import type { WebFrameProps } from './WebFrame';

const originalGo = history.go.bind(history);
/**
 * Each page opened in a frame adds an entry to the browser history. The router only knows its own entries, so going back has to
 * skip the others.
 */
history.go = (steps = 0) => {
  // `entries()` only has those of the app itself, not those of its frames.
  const { navigation } = globalThis;
  const target = steps && navigation?.entries()[(navigation.currentEntry?.index ?? 0) + steps];
  if (target) navigation.traverseTo(target.key).finished?.catch(() => {});
  else originalGo(steps);
};

const messageStyle = { paddingTop: 96, paddingHorizontal: 16 };

/** A website inside the app. It is sandboxed and doesn't reveal its current address. */
export const WebFrameView = ({ ref, url, isOwn, onMove, onLoad, onMessage }: WebFrameProps) => {
  const st = useStr();
  // External address that one of our pages has tried to open in the frame. The user can open it in the browser instead.
  const [rejectedSite, setRejectedSite] = useState<string>();
  const frame = useRef<HTMLIFrameElement>(null);
  // The first load of `url` opens the page. Any later one means that the user has followed a link in it.
  const loadedUrl = useRef('');
  const hasLeft = useRef(false);
  const reload = () => {
    loadedUrl.current = '';
    setRejectedSite(undefined);
    if (frame.current) frame.current.src = url;
  };
  useImperativeHandle(ref, () => ({
    // Never called, as `onMove` reports that the page can go neither back nor forward.
    goBack: () => {},
    goForward: () => {},
    reload,
    // A sandboxed page has no origin, so the message can't be restricted to one.
    post: (text) => frame.current?.contentWindow?.postMessage(text, '*'),
  }));
  if (rejectedSite !== undefined) {
    const host = readWebLink(rejectedSite)?.host;
    // Browsers also block links to mail addresses, but report no address for them.
    if (host === undefined) return <InlineRetry onRetry={reload} style={messageStyle} />;
    return (
      <EmptyComponent
        text={st('web_page_elsewhere', { host })}
        buttonText={st('web_page_elsewhere_open')}
        onPress={() => void openUrl(rejectedSite).catch(showErrorToast)}
        style={messageStyle}
      />
    );
  }
  const page = (
    <IsolatedFrame
      frame={frame}
      title={url}
      src={url}
      // Messages from a sandboxed frame don't reveal their origin. After another page has loaded, they could come from any site.
      onMessage={(text) => {
        if (!hasLeft.current) onMessage(text);
      }}
      onLoad={() => {
        hasLeft.current = loadedUrl.current === url;
        loadedUrl.current = url;
        onMove({ url: hasLeft.current ? '' : url, canGoBack: false, canGoForward: false });
        onLoad?.();
      }}
    />
  );
  if (!isOwn) return page;
  // Blocks links and redirects from our pages to external sites.
  return (
    <OwnSitesFrame title={url} onRejected={setRejectedSite}>
      {page}
    </OwnSitesFrame>
  );
};
