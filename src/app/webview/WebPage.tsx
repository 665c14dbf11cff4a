import { NotFoundPage } from '@/app/page/NotFoundPage';
import { useParams } from '@/base/route/useParams';
import { readWebLink } from '@/component/link/webLink';
import { NamedWebPage } from '@/component/web/NamedWebPage';

/** A web page shown inside the app. Addresses also arrive in links from outside: scripts and files never open. */
export default function WebPage() {
  const { url, title } = useParams('webview') ?? {};
  const link = readWebLink(url);
  return link ? <NamedWebPage key={link.href} url={link.href} title={title} /> : <NotFoundPage />;
}
