import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import { ownSites } from '@/network/host/ownHost';

interface Props {
  title: string;
  /** Called when one of our pages links to another site, which the browser has blocked. */
  onRejected: (site: string) => void;
  /** The frame for our pages. It must have its own `sandbox` attribute. */
  children: ReactNode;
}

const outerPage = () => `<!doctype html>
<meta http-equiv="Content-Security-Policy" content="frame-src ${ownSites()}">
<meta name="color-scheme" content="light dark">
<style>html, body { height: 100%; margin: 0 } body { display: flex }</style>`;

/**
 * Prevents a redirect or link from opening an external page in the frame, where it would appear under our name and could send
 * messages to the app. The app can't read the address of the frame. It is therefore placed in a page whose content security
 * policy only allows our own sites.
 */
export const OwnSitesFrame = ({ title, onRejected, children }: Props) => {
  const [page, setPage] = useState<Document>();
  const reportRejected = useEffectEvent(onRejected);
  useEffect(() => {
    const handleViolation = ({ blockedURI }: SecurityPolicyViolationEvent) => reportRejected(blockedURI);
    page?.addEventListener('securitypolicyviolation', handleViolation);
    return () => page?.removeEventListener('securitypolicyviolation', handleViolation);
  }, [page]);
  return (
    <>
      {/* oxlint-disable-next-line react/iframe-missing-sandbox -- this page has no scripts; the frame in it is sandboxed */}
      <iframe
        title={title}
        srcDoc={outerPage()}
        onLoad={({ currentTarget }) => setPage(currentTarget.contentDocument ?? undefined)}
        style={{ flex: 1, border: 0, width: '100%' }}
      />
      {page && createPortal(children, page.body)}
    </>
  );
};
