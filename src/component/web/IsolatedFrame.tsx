import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';

interface Props {
  frame?: RefObject<HTMLIFrameElement | null>;
  title: string;
  /** An address, or a page as it is written. */
  page: { src: string } | { srcDoc: string };
  onMessage: (text: string) => void;
  /** A page has come: the first one, or one that it has led to. */
  onLoad?: () => void;
}

/** A page inside the app, in a browser. It runs scripts of others, which can't reach ours but by messages. */
export const IsolatedFrame = ({ frame, title, page, onMessage, onLoad }: Props) => {
  const own = useRef<HTMLIFrameElement>(null);
  const shown = frame ?? own;
  const tell = useEffectEvent(onMessage);
  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      if (source === shown.current?.contentWindow && typeof data === 'string') tell(data);
    };
    // Pages speak to the one that they stand in.
    const around = shown.current?.ownerDocument.defaultView;
    around?.addEventListener('message', hear);
    return () => around?.removeEventListener('message', hear);
  }, [shown]);
  return (
    <iframe
      ref={shown}
      {...page}
      title={title}
      onLoad={onLoad}
      sandbox="allow-scripts allow-forms allow-popups"
      style={{ flex: 1, border: 0, width: '100%' }}
    />
  );
};
