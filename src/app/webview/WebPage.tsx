import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isOwnHost } from '@/component/link/qrLink';
import { PageHeader } from '@/component/view/PageHeader';
import { asciiHost } from '@/component/web/asciiHost';
import { WebView } from '@/platform/webView';
import { NotFoundPage } from '../page/NotFoundPage';

/** Addresses also arrive in links from outside: only web pages are opened, never scripts or files. */
const isWebAddress = (url: string | undefined): url is string =>
  url !== undefined && /^https?:/i.test(url) && URL.canParse(url);

/** A web page shown inside the app. Whoever sends a link chooses its title, so a page of others is named by its host. */
export default function WebPage() {
  const style = useStyle(styles);
  const { url, title } = useParams('webview') ?? {};
  if (!isWebAddress(url)) return <NotFoundPage />;
  const { host } = new URL(url);
  return (
    <View style={style.page}>
      <PageHeader title={(isOwnHost(host) && title) || asciiHost(host)} />
      <WebView source={{ uri: url }} />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
