import { useRef } from 'react';
import type { HtmlFrameProps } from './HtmlFrame';
import { IsolatedFrame } from './IsolatedFrame';

/**
 * Shows HTML that the app has created, including third-party scripts. It is sent to a page of its own: as `srcdoc`, it would
 * inherit the app's security policy, which forbids these scripts.
 */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => {
  const frame = useRef<HTMLIFrameElement>(null);
  const isSent = useRef(false);
  const send = () => {
    // Called again when the written page has loaded.
    if (isSent.current) return;
    isSent.current = true;
    // A sandboxed page has no origin, so the message can't be restricted to one.
    frame.current?.contentWindow?.postMessage(html, '*');
  };
  return <IsolatedFrame frame={frame} title={title} src="/frame.html" onMessage={onMessage} onLoad={send} />;
};
