import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import { ownSites } from '@/network/host/ownHost';

interface Props {
  title: string;
  /** One of our pages has led to another site, which the browser has not opened. */
  onRefused: (site: string) => void;
  /** The frame for our pages. */
  children: ReactNode;
}

const pageAround = () => `<!doctype html>
<meta http-equiv="Content-Security-Policy" content="frame-src ${ownSites()}">
<meta name="color-scheme" content="light dark">
<style>html, body { height: 100%; margin: 0 } body { display: flex }</style>`;

/**
 * No redirect and no link lets a stranger's page open in a frame of ours, under our name and with a way to ask the app for
 * something. Nobody but the browser knows where a frame has got to: so the frame stands in a page that allows our sites alone.
 */
export const OwnSitesOnly = ({ title, onRefused, children }: Props) => {
  const [page, setPage] = useState<Document>();
  const tell = useEffectEvent(onRefused);
  useEffect(() => {
    const hear = ({ blockedURI }: SecurityPolicyViolationEvent) => tell(blockedURI);
    page?.addEventListener('securitypolicyviolation', hear);
    return () => page?.removeEventListener('securitypolicyviolation', hear);
  }, [page]);
  return (
    <>
      {/* oxlint-disable-next-line react/iframe-missing-sandbox -- nothing in this page is from others; the frame in it has one */}
      <iframe
        title={title}
        srcDoc={pageAround()}
        onLoad={({ currentTarget }) => setPage(currentTarget.contentDocument ?? undefined)}
        style={{ flex: 1, border: 0, width: '100%' }}
      />
      {page && createPortal(children, page.body)}
    </>
  );
};
