import { useImperativeHandle, useRef } from 'react';
import { IsolatedFrame } from './IsolatedFrame';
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
export const WebFrameView = ({ ref, url, onMove, onMessage }: WebFrameProps) => {
  const frame = useRef<HTMLIFrameElement>(null);
  const opened = useRef('');
  const hasLeft = useRef(false);
  useImperativeHandle(ref, () => ({
    goBack: () => {},
    goForward: () => {},
    reload: () => {
      if (!frame.current) return;
      opened.current = '';
      frame.current.src = url;
    },
    // A page that is cut off like this one has no origin by which it could be named.
    post: (text) => frame.current?.contentWindow?.postMessage(text, '*'),
  }));
  return (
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
};
