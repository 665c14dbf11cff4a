import { useImperativeHandle, useRef, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { readWebLink } from '@/component/link/webLink';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { showErrorToast } from '@/component/toast/toast';
import { openUrl } from '@/platform/otherApps/openUrl';
import { IsolatedFrame } from './IsolatedFrame';
import { OwnSitesOnly } from './OwnSitesOnly';
import type { WebFrameProps } from './WebFrame';

const goPlainly = history.go.bind(history);
/**
 * Each page that a frame shows is a step of the browser's history. The router knows its own pages only: its way back must
 * pass those steps over.
 */
history.go = (steps = 0) => {
  const { navigation } = globalThis;
  const target = steps && navigation?.entries()[(navigation.currentEntry?.index ?? 0) + steps];
  if (target) navigation.traverseTo(target.key).finished?.catch(() => {});
  else goPlainly(steps);
};

/** A page of a web site inside the app. It runs scripts of its own, can't reach ours, and does not tell where it is. */
export const WebFrameView = ({ ref, url, isOwn, onMove, onMessage }: WebFrameProps) => {
  const st = useStr();
  const [elsewhere, setElsewhere] = useState<string>();
  const frame = useRef<HTMLIFrameElement>(null);
  const opened = useRef('');
  const hasLeft = useRef(false);
  useImperativeHandle(ref, () => ({
    goBack: () => {},
    goForward: () => {},
    reload: () => {
      opened.current = '';
      setElsewhere(undefined);
      if (frame.current) frame.current.src = url;
    },
    // A page that is cut off like this one has no origin by which it could be named.
    post: (text) => frame.current?.contentWindow?.postMessage(text, '*'),
  }));
  if (elsewhere !== undefined) {
    const host = readWebLink(elsewhere)?.host ?? '';
    return (
      <EmptyComponent
        text={st('web_page_elsewhere', { host })}
        buttonText={st('web_page_elsewhere_open')}
        onPress={() => void openUrl(elsewhere).catch(showErrorToast)}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    );
  }
  const page = (
    <IsolatedFrame
      frame={frame}
      title={url}
      page={{ src: url }}
      // Frames like this one don't say whose page they show: after another one has come, it may be anybody's.
      onMessage={(text) => {
        if (!hasLeft.current) onMessage(text);
      }}
      onLoad={() => {
        hasLeft.current = opened.current === url;
        opened.current = url;
        onMove({ url: hasLeft.current ? '' : url, canGoBack: false, canGoForward: false });
      }}
    />
  );
  if (!isOwn) return page;
  return (
    <OwnSitesOnly title={url} onRefused={setElsewhere}>
      {page}
    </OwnSitesOnly>
  );
};
