import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';

interface Props {
  /** For callers that reload the page or send messages to it. */
  frame?: RefObject<HTMLIFrameElement | null>;
  title: string;
  src: string;
  onMessage: (text: string) => void;
  /** Called when a page has loaded: the first one, or one the user has navigated to. */
  onLoad?: () => void;
}

/** A sandboxed page inside the app, for browsers. Its third-party scripts can only communicate with the app through messages. */
export const IsolatedFrame = ({ frame, title, src, onMessage, onLoad }: Props) => {
  const ownFrame = useRef<HTMLIFrameElement>(null);
  const frameRef = frame ?? ownFrame;
  const handleMessage = useEffectEvent(onMessage);
  useEffect(() => {
    const receive = ({ source, data }: MessageEvent<unknown>) => {
      // Only `source` identifies the page: sandboxed pages have no origin.
      if (source === frameRef.current?.contentWindow && typeof data === 'string') handleMessage(data);
    };
    // Pages send messages to their parent window.
    const parentWindow = frameRef.current?.ownerDocument.defaultView;
    parentWindow?.addEventListener('message', receive);
    return () => parentWindow?.removeEventListener('message', receive);
  }, [frameRef]);
  return (
    <iframe
      ref={frameRef}
      src={src}
      title={title}
      onLoad={onLoad}
      sandbox="allow-scripts allow-forms allow-popups"
      style={{ flex: 1, border: 0, width: '100%' }}
    />
  );
};
