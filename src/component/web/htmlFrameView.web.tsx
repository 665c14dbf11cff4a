import { useEffect, useEffectEvent, useRef } from 'react';
import type { HtmlFrameProps } from './HtmlFrame';

/** A page that the app has written, with scripts of others in it, which can't reach ours. */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => {
  const frame = useRef<HTMLIFrameElement>(null);
  const tell = useEffectEvent(onMessage);
  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      if (source === frame.current?.contentWindow && typeof data === 'string') tell(data);
    };
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, []);
  return (
    <iframe
      ref={frame}
      srcDoc={html}
      title={title}
      sandbox="allow-scripts allow-forms allow-popups"
      style={{ flex: 1, border: 0, width: '100%' }}
    />
  );
};
