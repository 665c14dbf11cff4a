import { NotFoundPage } from '@/app/page/NotFoundPage';
import { useParams } from '@/base/route/useParams';
import { readWebLink } from '@/component/link/webLink';
import { NamedWebPage } from '@/component/web/NamedWebPage';

/** Shows a web page within the app. As links can come from outside, scripts and files are never opened. */
export default function WebPage() {
  const { url, title } = useParams('webview') ?? {};
  const link = readWebLink(url);
  return link ? <NamedWebPage key={link.href} url={link.href} title={title} /> : <NotFoundPage />;
}
